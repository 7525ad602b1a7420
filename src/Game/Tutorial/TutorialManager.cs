using Quenvar.Lirra.Match;

namespace Quenvar.Lirra.Tutorial;

/// <summary>
/// Chooses and plays the tutorial sets, one at a time: the first that can start when the screen is at rest after a dialog has
/// opened or closed. It owns the overlay, and runs the routines of all steps. While disabled it starts no set.
/// </summary>
public sealed class TutorialManager : MonoSingleton<TutorialManager>
{
    /// <summary>The sets that are played. The order decides between those of equal priority.</summary>
    static readonly TutorialSetType[] types =
    [
        TutorialSetType.Combat, TutorialSetType.StoryModeIntro, TutorialSetType.Quest1, TutorialSetType.PVPRankUp,
        TutorialSetType.SwitchWeapon, TutorialSetType.JoinClan, TutorialSetType.ClanTournament, TutorialSetType.ShopDirect,
        TutorialSetType.Shop, TutorialSetType.EnhanceEquipment, TutorialSetType.PvpBattleTutorial, TutorialSetType.CardChange,
        TutorialSetType.WeaponChange, TutorialSetType.CampaignModeTutorial,
    ];

    static readonly Lazy<Type[]> sequenceTypes = new(() =>
        [.. typeof(TutorialSequence).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(TutorialSequence)) && !type.IsAbstract)]);

    TutorialSet[]? sets;
    bool isPlaying, isChoiceDue;

    public TutorialSet? ActiveSet { get; private set; }

    /// <summary>A set plays, or may start once the screen is at rest.</summary>
    public bool IsBusy => ActiveSet != null || isChoiceDue && Enabled;

    public TutorialPanel Panel => field ??= CreatePanel();
    public TutorialCheckpoint Checkpoint => ActiveSet?.CurrentCheckpointData?.Checkpoint ?? TutorialCheckpoint.None;

    /// <summary>The very first fights, which come before the player has seen a menu.</summary>
    public bool IsInitialBattleTutorial() => IsCheckpointActive(TutorialCheckpoint.CombatStart, TutorialCheckpoint.CombatComplete);
    public bool IsFirstChapterBattleTutorial() => IsCheckpointActive(TutorialCheckpoint.StoryModeIntroAction);
    public bool IsStartPVPBattleTutorial() => IsCheckpointActive(TutorialCheckpoint.StartPVP);
    public bool IsPVPBattleTutorial() => IsCheckpointActive(TutorialCheckpoint.CompletePVP);

    public bool IsCheckpointActive(params TutorialCheckpoint[] checkpoints) =>
        ActiveSet != null && checkpoints.Contains(ActiveSet.PeekCheckpoint());

    /// <summary>False while any set is unfinished, even one whose conditions the player has never met.</summary>
    public static bool IsTutorialFinish() => CurrentPlayer.Data.IsTutorialFinished(GameData.Current);
    public static bool IsTutorialFinishedByType(TutorialSetType type) => CurrentPlayer.Data.IsTutorialSetFinished(type, GameData.Current);

    public bool IsCheckpointSaving => sets?.Any(set => set.IsCheckpointSaving) == true;

    public TutorialSet? GetSetByID(TutorialSetType type) => sets?.FirstOrDefault(set => set.Set == type);

    /// <summary>
    /// The top dialog while the playing step does not know it. Back works there, so that no unexpected dialog locks the player in.
    /// </summary>
    internal BaseDialog? UnknownDialog { get; set; }

    public bool IsBackButtonAllowed() => ActiveSet == null || Panel.Guide is { AllowBackButton: true }
        || UnknownDialog != null && UnknownDialog == DialogManager.Instance.GetTopDialog();

    internal static bool IsScreenAtRest =>
        DialogManager.Instance.IsSettled && !LoadingOverlay.IsShowing && !TransitionOverlay.Instance.IsVisible;

    /// <summary>Creates the sets and chooses the first. Called at each visit of the main menu; only the first call counts.</summary>
    public void InitTutorial()
    {
        if (sets != null)
            return;
        QVLogger.SetColor(LogChannel.GameChannel4, System.Drawing.Color.Cyan);
        var sequences = sequenceTypes.Value.Select(type => (TutorialSequence)Activator.CreateInstance(type)!).ToLookup(one => one.Set);
        sets = [.. types.Select(type => new TutorialSet(type, sequences[type])).OrderBy(set => set.Priority)];
        BackKey.Instance.IsForbidden = () => !IsBackButtonAllowed();
        var dialogs = DialogManager.Instance;
        WhileAlive<Action<BaseDialog>>(OnDialogsChanged, on => dialogs.DialogOpened += on, off => dialogs.DialogOpened -= off);
        WhileAlive<Action<BaseDialog>>(OnDialogsChanged, on => dialogs.DialogClosed += on, off => dialogs.DialogClosed -= off);
        ChooseSet();
    }

    /// <summary>Starts the chosen set, once the menu behind it is there.</summary>
    public void StartTutorial()
    {
        if (ActiveSet is { } set && !isPlaying)
            StartRoutine(Play(set));
    }

    TutorialPanel CreatePanel()
    {
        // Above the dialogs, below screen transitions, banners and the loading overlay.
        Object.Add<Canvas>().Order = 150;
        return World.Layouts.Build<TutorialPanel>(Object);
    }

    void OnDialogsChanged(BaseDialog _) => isChoiceDue = true;

    void ChooseSet() => ActiveSet ??= Enabled ? sets!.FirstOrDefault(set => set.CanStart()) : null;

    protected override void OnLateFrame()
    {
        if (!isChoiceDue || ActiveSet != null || !IsScreenAtRest
            || BattleController.Instance is { IsRunning: true } or { AutoStartMatchMaking: true })
            return;
        isChoiceDue = false;
        ChooseSet();
        StartTutorial();
    }

    IEnumerator Play(TutorialSet set)
    {
        isPlaying = true;
        try
        {
            yield return set.Play();
        }
        finally
        {
            // Also after an exception in a step: the player is free, and the set continues after the next dialog.
            isPlaying = false;
            ActiveSet = null;
            isChoiceDue = set.IsFinished;
        }
    }
}
