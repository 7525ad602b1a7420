using Quenvar.Lirra.Arenas;
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.ErrorReports;
using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Match;

/// <summary>One visit of the battle scene, as one routine: a fight of the player, a replay, or a match that is watched live.</summary>
public abstract class BattleFlow
{
    protected const float RoundResultDuration = 2;
    const float BannerDuration = 3;

    /// <summary>How long the round's number stands over the fighters. It is gone before they may move.</summary>
    const float WordDuration = 1.6f;

    public abstract BattleType Type { get; }

    /// <summary>Null unless the player fights in a match that has been made.</summary>
    public virtual string? RoomID => null;

    internal static Move[] Moves => FighterStudio.Instance.Moves;

    protected static BattleController Controller => BattleController.Instance;
    protected static BattleLoop Loop => BattleLoop.Instance;

    /// <summary>Set by <see cref="OpenArena"/>.</summary>
    protected FightStage Stage { get; private set; } = null!;

    /// <summary>Runs until <see cref="BattleController.GoToMainMenu"/> is called, here or elsewhere.</summary>
    public abstract IEnumerator Run();

    /// <summary>The window was minimised or restored.</summary>
    public virtual void OnAppPaused(bool isPaused) { }

    /// <summary>Loads the battle scene and builds the arena, behind a dialog that stays until <see cref="ShowArena"/>.</summary>
    protected IEnumerator OpenArena(BattleScene scene, MatchmakingData match)
    {
        LirraErrorTrackerHelper.SetRoomID(match.RoomId);
        var loaded = new WaitSceneChanged();
        // Before the menu closes: whatever fails from now on has to load it again.
        Controller.Enter(StateType.Introduction);
        DialogManager.Instance.CloseAll();
        DialogManager.Show<PlaceDialog>(dialog => dialog.Init(scene));
        SoundManager.Instance.Stop(SoundTypeID.Music, true, SoundFadeVolume.BattleConfig.FadingTime);
        yield return loaded;

        var building = FighterStudio.Instance.BuildArena(scene.Scene.ToString(), match.GetArenaSeed());
        yield return Wait.Until(() => building.IsCompleted);
        Stage = building.Result;
    }

    protected static IEnumerator ShowArena()
    {
        if (DialogManager.Instance.GetDialogByType<PlaceDialog>() is not { } place)
            yield break;
        yield return Wait.Until(() => place.IsRead);
        place.Close();
        // The overlay covers the screen until the next dialog is painted.
        yield return Wait.While(() => place.IsAlive);
    }

    /// <param name="round">From 1.</param>
    protected static IEnumerator AnnounceRound(BattleDialog hud, int round)
    {
        hud.ShowGameMessageRound(round);
        yield return Wait.Seconds(WordDuration);
        hud.HideGameMessage();
        yield return Wait.Seconds(BannerDuration - WordDuration);
    }

    /// <summary>Plays an execution or an emote with a skip button over it.</summary>
    protected static IEnumerator Skippable(IEnumerator scene)
    {
        var skip = DialogManager.Show<SkipDialog>();
        var playing = Controller.StartRoutine(scene);
        yield return Wait.Until(() => skip.Skipped || !playing.IsRunning);
        playing.Stop();
        if (!skip.Skipped)
            skip.Close();
    }

    /// <summary>Waits until the player goes on from the result.</summary>
    protected static Wait WaitForNext(BattleResultDialog dialog)
    {
        var next = new YieldTrigger();
        dialog.NextClicked += _ => next.Finish();
        return next;
    }
}
