namespace Quenvar.Lirra.Cinematics;

/// <summary>The cinematics of the game. The value names the file in "content/cinematics".</summary>
public sealed class CinematicScene : QVStringEnum<CinematicScene>
{
    public static readonly CinematicScene Intro = new("Zevozur_Intro");
    public static readonly CinematicScene Outro = new("Zevozur_Outro");

    CinematicScene(string value) : base(value) { }
}

/// <summary>Plays one cinematic at a time over the running scene, whose music stops meanwhile.</summary>
public sealed class CinematicManager : Singleton<CinematicManager>
{
    const string PlayedPrefix = "CinematicPlayed_";

    CinematicDialog? dialog;

    public bool IsPlaying => dialog != null;

    /// <summary>Null while another one plays.</summary>
    public CinematicDialog? Play(CinematicScene scene)
    {
        if (!Check.That(!IsPlaying, "Play while cinematic is still playing"))
            return null;
        var resumeMusic = MainBGMPlayer.Interrupt();
        dialog = DialogManager.Show<CinematicDialog>(shown => shown.Init(Timeline.Load(scene)));
        // Also when somebody else closes the dialog.
        dialog.DialogClosing += _ =>
        {
            dialog = null;
            resumeMusic();
        };
        return dialog;
    }

    /// <summary>Plays a cinematic unless it has been started before, and waits for its end.</summary>
    public IEnumerator PlayOnce(CinematicScene scene)
    {
        if (Preferences.HasKey(PlayedPrefix + scene.Value) || Play(scene) == null)
            yield break;
        Preferences.SetString(PlayedPrefix + scene.Value, "");
        Preferences.Save();
        yield return Wait.While(() => IsPlaying);
    }

    public void Stop()
    {
        if (Check.That(IsPlaying, "Stop while cinematic is not playing"))
            dialog!.Close();
    }
}

/// <summary>Shows a cinematic over the whole screen. The first click or key shows how to skip it.</summary>
public sealed class CinematicDialog : LirraDialog
{
    [Element] PointerTarget showSkipButton = null!;
    [Element] Button skipButton = null!;
    [Element] Label subtitles = null!;

    [Element] public CinematicDirector Director { get; private set; } = null!;

    internal void Init(Timeline timeline)
    {
        Director.Init(timeline);
        Director.Stopped += () => Finish(DialogExitStatus.Completed);
        showSkipButton.PointerClicked += _ => skipButton.Visible = true;
        WhileAlive<Action<Key>>(_ => skipButton.Visible = true, on => World.Input.KeyPressed += on, off => World.Input.KeyPressed -= off);
        skipButton.Clicked += OnBackButton;
    }

    protected override void OnFrame() => subtitles.Text = Director.Subtitle;

    public override void OnBackButton() => Finish(DialogExitStatus.SkipButton);

    void Finish(DialogExitStatus status)
    {
        if (IsClosing)
            return;
        ExitStatus = status;
        CinematicManager.Instance.Stop();
    }
}
