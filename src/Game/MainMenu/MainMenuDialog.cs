using Quenvar.Utilities.Performance;

namespace Quenvar.Lirra.MainMenu;

/// <summary>The root dialog: the player's avatar, and the buttons that lead to every feature.</summary>
public sealed class MainMenuDialog : LirraDialog
{
    /// <summary>Seconds from the end of the avatar's pose to its repetition.</summary>
    const float PosesDelay = 10;

    [Element] PresetWeaponTypeTogglesPanel presetTypeTogglesPanel = null!;
    [Element] Button avatarTrigger = null!;
    [Element] GroupIconPanel characterGroupPanel = null!;
    [Element] SpecialBannerPanel specialBannerPanel = null!;
    MenuStage stage = null!;
    FPSCollector frameRate = null!;
    Routine? posing, loginCalendars;
    MenuButton[] buttons = [];
    string poseSound = "";

    public override TutorialScreen TutorialScreen => TutorialScreen.MainMenu;

    public PresetWeaponTypeToggle? GetWeaponTypeToggle(WeaponType weapon) => presetTypeTogglesPanel.GetWeaponTypeToggle(weapon);

    public Button? GetButton<T>() where T : MenuButton => buttons.OfType<T>().FirstOrDefault()?.Get<Button>();

    /// <summary>Refreshes every button and its badge.</summary>
    public void UpdateNotifications()
    {
        foreach (var button in buttons)
            button.Refresh();
    }

    /// <summary>Plays the pose and its sound, and ends the sound of the last pose.</summary>
    public void PlayPosesAnimation()
    {
        if (!IsActive)
            return;
        InterfaceSounds.Stop(poseSound);
        var weapon = CurrentPlayer.PresetManager.ActivePreset.WeaponType;
        poseSound = (weapon == WeaponType.GreatWeapon ? SoundIDs.HomeScreenGreatWeaponAnimation
            : weapon == WeaponType.LongSword ? SoundIDs.HomeScreenLongswordAnimation : SoundIDs.HomeScreenSwordAndShieldAnimation).Value;
        InterfaceSounds.Play(poseSound);
        posing?.Stop();
        posing = StartRoutine(RepeatPose());
    }

    IEnumerator RepeatPose()
    {
        while (true)
        {
            stage.Avatar.Play(AnimationState.PosesUI);
            yield return Wait.Seconds((stage.Avatar.Animator?.NextLength ?? 0) + PosesDelay);
        }
    }

    public override void OnBackButton()
    {
        if (characterGroupPanel.IsExpanded)
            characterGroupPanel.ForceCollapse();
        else
            ShowCloseGamePopup();
    }

    protected override void OnCreated()
    {
        stage = Object.Create("Stage").Add<MenuStage>();
        frameRate = Object.Add<FPSCollector>();
        buttons = MenuButton.FillPlaces(Object);
        avatarTrigger.Clicked += PlayPosesAnimation;
        presetTypeTogglesPanel.PresetToggleSelected += OnPresetChanged;

        var data = CurrentPlayer.Data;
        Follow(UpdateNotifications, data.UserDataChanged, data.CosmeticDataChanged, data.Cards.Changed, data.Equipments.Changed,
            data.Quests.Changed, data.DailyQuests.Changed, data.Inbox.Changed, data.LootBoxes.Changed, data.Subscriptions.Changed,
            data.SeasonPassProgressionChanged, GameDataLiveManager.Instance.GameConfigLiveUpdated);
        Follow(() => presetTypeTogglesPanel.RefreshUI(), CurrentPlayer.PresetManager.ActivePresetChanged);
        stage.Avatar.Dressed += PlayPosesAnimation;
        HomeNews.TellClaimedSeasonRewards();
        Refresh();
    }

    void Refresh()
    {
        presetTypeTogglesPanel.RefreshUI();
        specialBannerPanel.Refresh();
        UpdateNotifications();
    }

    protected override void OnActive()
    {
        MainBGMPlayer.PlayBGM(SoundIDs.MainTheme);
        frameRate.StartCounter(.5f);
        Refresh();
        HomeNews.TellDeclinedClans();
        // The first model poses when it is built.
        if (stage.Avatar.Fighter != null)
            PlayPosesAnimation();
        loginCalendars?.Stop();
        loginCalendars = StartRoutine(OpenLoginCalendars());
    }

    /// <summary>The login calendars open only when the menu is open and on top.</summary>
    IEnumerator OpenLoginCalendars()
    {
        yield return Wait.Until(() => IsOpened && DialogManager.Instance.GetTopDialog() == this);
        AutoOpen.Run(AutoOpenMoment.OnTop);
    }

    protected override void OnInactive()
    {
        base.OnInactive();
        InterfaceSounds.Stop(poseSound);
        frameRate.StopCounter();
        LirraAnalytics.Instance.LogLeavingMainMenu(frameRate);
        characterGroupPanel.ForceCollapse();
    }

    void OnPresetChanged(WeaponType weapon)
    {
        if (weapon == CurrentPlayer.PresetManager.ActivePreset.WeaponType)
            return;
        InterfaceSounds.Play("SwitchPreset");
        CurrentPlayer.PresetManager.ChangePresetByWeaponType(weapon);
    }
}
