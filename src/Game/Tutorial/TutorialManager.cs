namespace Quenvar.Lirra.Tutorial;

/// <summary>
/// Chooses the lesson that the player gets, one at a time: after each dialog that opens or closes, the first that fits. Without
/// lessons in the game data there is nothing to learn, and the tutorial is finished.
/// </summary>
public sealed class TutorialManager : MonoSingleton<TutorialManager>
{
    /// <summary>The lessons that are played, in the order in which equally urgent ones are chosen.</summary>
    static readonly TutorialSetType[] types =
    [
        TutorialSetType.Combat, TutorialSetType.StoryModeIntro, TutorialSetType.Quest1, TutorialSetType.PVPRankUp, TutorialSetType.SwitchWeapon,
        TutorialSetType.JoinClan, TutorialSetType.ClanTournament, TutorialSetType.ShopDirect, TutorialSetType.Shop, TutorialSetType.EnhanceEquipment,
        TutorialSetType.PvpBattleTutorial, TutorialSetType.CardChange, TutorialSetType.WeaponChange, TutorialSetType.CampaignModeTutorial,
    ];

    static readonly Lazy<ILookup<TutorialSetType, Type>> sequences = new(() => typeof(TutorialSequence).Assembly.GetTypes()
        .Where(type => type.IsSubclassOf(typeof(TutorialSequence)) && !type.IsAbstract)
        .ToLookup(type => ((TutorialSequence)Activator.CreateInstance(type)!).Set));

    TutorialSet[]? sets;
    bool isPlaying;

    public TutorialSet? ActiveSet { get; private set; }
    public TutorialCheckpoint Checkpoint => ActiveSet?.CurrentCheckpointData?.Checkpoint ?? TutorialCheckpoint.None;

    /// <summary>The first fights of all: they come before the player has seen a menu.</summary>
    public bool IsInitialBattleTutorial() => IsCheckpointActive(TutorialCheckpoint.CombatStart, TutorialCheckpoint.CombatComplete);
    public bool IsFirstChapterBattleTutorial() => IsCheckpointActive(TutorialCheckpoint.StoryModeIntroAction);
    public bool IsStartPVPBattleTutorial() => IsCheckpointActive(TutorialCheckpoint.StartPVP);
    public bool IsPVPBattleTutorial() => IsCheckpointActive(TutorialCheckpoint.CompletePVP);

    public bool IsCheckpointActive(params TutorialCheckpoint[] checkpoints) => ActiveSet != null && checkpoints.Contains(ActiveSet.PeekCheckpoint());

    /// <summary>Lessons count whose conditions the player never met.</summary>
    public static bool IsTutorialFinish() => CurrentPlayer.Data.IsTutorialFinished(GameData.Current);
    public static bool IsTutorialFinishedByType(TutorialSetType type) => CurrentPlayer.Data.IsTutorialSetFinished(type, GameData.Current);

    public TutorialSet? GetSetByID(TutorialSetType type) => sets?.FirstOrDefault(set => set.Set == type);

    public bool IsBackButtonAllowed() => ActiveSet?.Playing is not { AllowBackButton: false };

    /// <summary>Chooses the first lesson. Each visit of the main menu calls this; the first one of a run counts.</summary>
    public void InitTutorial()
    {
        if (sets != null)
            return;
        sets = [.. types.Select(type => new TutorialSet(type, sequences.Value[type].Select(found => (TutorialSequence)Activator.CreateInstance(found)!)))
            .OrderBy(set => set.Priority)];
        BackKey.Instance.IsForbidden = () => !IsBackButtonAllowed();
        var dialogs = DialogManager.Instance;
        WhileAlive<Action<BaseDialog>>(OnDialogsChanged, on => dialogs.DialogOpened += on, off => dialogs.DialogOpened -= off);
        WhileAlive<Action<BaseDialog>>(OnDialogsChanged, on => dialogs.DialogClosed += on, off => dialogs.DialogClosed -= off);
        ChooseSet();
    }

    /// <summary>Begins the lesson that was chosen, when the menu behind it stands.</summary>
    public void StartTutorial()
    {
        if (ActiveSet is { } set && !isPlaying)
            StartRoutine(Play(set));
    }

    void OnDialogsChanged(BaseDialog _) => StartRoutine(UpdateNextFrame());

    IEnumerator UpdateNextFrame()
    {
        yield return null;
        UpdateTutorials();
    }

    void ChooseSet() => ActiveSet ??= sets!.FirstOrDefault(set => set.CanStart());

    void UpdateTutorials()
    {
        ChooseSet();
        StartTutorial();
    }

    IEnumerator Play(TutorialSet set)
    {
        isPlaying = true;
        try
        {
            yield return set.Play(World);
        }
        finally
        {
            // Also when a step fails: nobody would lead the player on, and the back key would stay forbidden.
            (isPlaying, ActiveSet) = (false, null);
        }
        UpdateTutorials();
    }
}
