using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.Match;
using Quenvar.Lirra.Quests;

namespace Quenvar.Lirra.Campaign;

/// <summary>A chapter's opponent, challenges, rewards and cost, beside the map. Starts its battle or auto-completes it.</summary>
public sealed class ChapterDetailDialog : LirraDialog
{
    [Element] PointerTarget beside = null!;
    [Element] SceneObject sheet = null!;
    [Element] Image backgroundImage = null!;
    [Element] ChapterDetailAvatarsRenderer avatarsRenderer = null!;
    [Element] Button editCharacterButton = null!;
    [Element] Badge inventoryBadge = null!;
    [Element] Label playerName = null!;
    [Element] Label playerPower = null!;
    [Element] Icon playerWeaponIcon = null!;
    [Element] Label enemyName = null!;
    [Element] Label recommendedPower = null!;
    [Element] Icon enemyWeaponIcon = null!;
    [Element] Image episodeIcon = null!;
    [Element] Label chapterName = null!;
    [Element] Label episodeDescription = null!;
    [Element] ChapterNodeChallengePanel challengeMarks = null!;
    [Element] Toggle autoCompletedToggle = null!;
    [Element] Label autoCompletedText = null!;
    [Element] Button storyButton = null!;
    [Element] Label energyAmount = null!;
    int campaignSessionID, enemyPower;
    bool isStartingMatch;

    /// <summary>A click on the map has closed the dialog.</summary>
    public event Action<Vector2>? ClickedBeside;

    [Element] public Button PlayButton { get; private set; } = null!;
    [Element] public ChallengeInfoPanel ChallengeInfoPanel { get; private set; } = null!;
    [Element] public ChapterRewardRenderer RewardPanel { get; private set; } = null!;

    public ChapterNodeData Chapter { get; private set; } = null!;
    public float SheetWidth => sheet.Rect.Width;

    static CampaignManager Campaign => CurrentPlayer.CampaignManager;

    public void Init(ChapterNodeData chapter, int campaignSessionID)
    {
        Chapter = chapter;
        this.campaignSessionID = campaignSessionID;
        var data = chapter.Data;
        var episode = chapter.EpisodeNode.Data;
        chapterName.Text = data.LocalizationName.Get();
        episodeDescription.Text = data.LocalizationDesc.Get();
        episodeIcon.Sprite = episode.GetEpisodeIconSpritePath();
        backgroundImage.Sprite = GameData.Current.GetGameDataBackgroundById(episode.BackgroundID)?.GetGeneralImagePath() ?? "";
        energyAmount.Text = data.EnergyRequired.ToText();
        ShowOpponent();
        ShowChapterState();
        ChallengeInfoPanel.Init(data);
        challengeMarks.Init(data);
        RewardPanel.SetItems(ChapterReward.Of(chapter));
        DialogID += $"_{chapter.ChapterID}";
        BeginVisit(chapter == Campaign.GetCurrentChapterNode());
    }

    protected override void OnCreated()
    {
        PlayButton.Clicked += OnClickPlay;
        storyButton.Clicked += () => DialogManager.Show<ChapterStoryDialog>(dialog => dialog.Init(Chapter));
        editCharacterButton.Clicked += static () => LirraDialogHelper.ShowInventory();
        beside.PointerClicked += pointer =>
        {
            if (!AcceptsClicks || !BackKey.Instance.IsAllowed)
                return;
            OnBackButton();
            ClickedBeside?.Invoke(pointer.Position);
        };
        Follow(ShowPlayer, CurrentPlayer.PresetManager.ActivePresetChanged, CurrentPlayer.PresetManager.PresetUpdated);
    }

    protected override void OnActive()
    {
        MainBGMPlayer.PlayBGM(SoundIDs.StoryModeTheme);
        ShowPlayer();
        CurrentPlayer.PresetManager.SaveDirtyPresets(saveOnlyValidPreset: true);
    }

    void ShowOpponent()
    {
        var opponent = SinglePlayerManager.GetMatchmakingData(CampaignBattle.CreateOpponent(Chapter)).OpponentData;
        var look = CampaignBattle.GetOpponentLook(Chapter, opponent);
        var fighter = opponent.Introduce(look);
        enemyPower = fighter.Power;
        enemyName.Text = fighter.Name;
        recommendedPower.Text = enemyPower.ToText();
        enemyWeaponIcon.Symbol = opponent.Equipments.Select(piece => piece.GetGameData()).OfType<GameDataEquipmentWeapon>()
            .FirstOrDefault()?.WeaponType?.Symbol ?? "";
        avatarsRenderer.SetAvatars(look, Chapter.Data.ChapterType == CampaignChapterType.Boss);
    }

    void ShowPlayer()
    {
        var preset = CurrentPlayer.PresetManager.ActivePreset;
        playerName.Text = CurrentPlayer.Profile.Name;
        playerPower.Text = preset.Power.ToText();
        playerWeaponIcon.Symbol = preset.WeaponType.Symbol;
        recommendedPower.Color = World.Screen.Painter.FindColor(
            enemyPower > preset.Power ? "madderLight" : enemyPower < preset.Power ? "success" : "textPrimary");
        inventoryBadge.Count = InventoryButton.CountNewItems();
    }

    void ShowChapterState()
    {
        var player = CurrentPlayer.Data;
        PlayButton.Interactable = Chapter.CanPlay(player);
        if (!PlayButton.Interactable)
        {
            PlayButton.Symbol = "lock";
            PlayButton.Text = "campaign-mode/chapter-detail-dialog/button-play-disable"
                .Format(Chapter.Previous!.Data.LocalizationName.Get());
        }
        autoCompletedToggle.Interactable = player.CompletedChapters.Find(Chapter.ChapterID)?.HasChallengesCompleted(Chapter.Data) == true;
        autoCompletedText.Color = World.Screen.Painter.FindColor(autoCompletedToggle.Interactable ? "textPrimary" : "textMuted");
        autoCompletedToggle.Changed += isOn => (PlayButton.Symbol, PlayButton.Text) = isOn
            ? ("skip", "campaign-mode/chapter-detail-dialog/button-complete".Get())
            : ("swords", "campaign-mode/chapter-detail-dialog/button-play".Get());
    }

    void OnClickPlay()
    {
        if (isStartingMatch || !LirraDialogHelper.CheckEnergy(Chapter) || !PresetDialogHelper.SaveValidBattlePreset())
            return;
        if (autoCompletedToggle.IsOn)
            AutoComplete();
        else
            StartBattle();
    }

    void StartBattle()
    {
        var overlay = LoadingOverlay.Show(this);
        isStartingMatch = true;
        LirraAnalyticsCampaign.Instance.PrevScreen = "CHAPTER_DETAIL";
        CampaignManager.StartCampaignMatchBattleRequest(Chapter.ChapterID, isPaid =>
        {
            overlay.Dispose();
            isStartingMatch = isPaid;
            if (!isPaid)
                return;
            ExitStatus = DialogExitStatus.EnterBattle;
            Campaign.CampaignSessionID = campaignSessionID;
            BattleController.Instance.StartCampaignBattleFlow(Chapter.ChapterID, tellsStory: true);
        });
    }

    void AutoComplete()
    {
        var overlay = LoadingOverlay.Show(this);
        var weapon = CurrentPlayer.PresetManager.ActivePreset.WeaponType;
        CampaignManager.SendAutoCompletedCampaignBattleRequest(Chapter, weapon, (rewards, xpBefore) =>
        {
            overlay.Dispose();
            if (rewards == null)
                return;
            var xp = CurrentPlayer.Profile.XP - xpBefore;
            if (xp == 0)
                RewardDialog.Show(rewards);
            else
                DialogManager.Show<QuestClaimXPRewardDialog>(dialog => dialog.Init(xp)).Finished += () => RewardDialog.Show(rewards);
        });
    }
}

/// <summary>The three challenges of a chapter with their rewards.</summary>
public sealed class ChallengeInfoPanel : Component
{
    public void Init(CampaignChapterData chapter)
    {
        foreach (var challenge in ChapterChallenges.Describe(chapter))
            World.Layouts.Build<ChallengeInfoItem>(Object).Init(challenge, isOffer: true);
    }
}

/// <summary>A chapter's story and tips.</summary>
public sealed class ChapterStoryDialog : LirraDialog
{
    [Element] Image episodeIcon = null!;
    [Element] Label chapterName = null!;
    [Element] Label descriptionText = null!;
    [Element] Label storyText = null!;
    [Element] Label tipsText = null!;
    [Element] Button closeButton = null!;

    public void Init(ChapterNodeData chapter)
    {
        var data = chapter.Data;
        episodeIcon.Sprite = chapter.EpisodeNode.Data.GetEpisodeIconSpritePath();
        chapterName.Text = data.LocalizationName.Get();
        descriptionText.Text = data.LocalizationDesc.Get();
        storyText.Text = data.LocalizationStory.Get();
        tipsText.Text = data.LocalizationTips.Get();
        closeButton.Clicked += OnBackButton;
    }
}
