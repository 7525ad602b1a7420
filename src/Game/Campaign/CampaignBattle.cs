using Quenvar.Lirra.Battle;
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.Match;
using Quenvar.Lirra.Tutorial;

namespace Quenvar.Lirra.Campaign;

public static class CampaignBattleStart
{
    /// <summary>Starts the battle of a chapter that <see cref="CampaignManager.StartCampaignMatchBattleRequest"/> has paid for.</summary>
    /// <param name="tellsStory">Shows the chapter's story first.</param>
    public static void StartCampaignBattleFlow(this BattleController controller, string chapterID, bool tellsStory = false) =>
        controller.StartFlow(new CampaignBattle(chapterID, tellsStory));
}

/// <summary>The battle of a campaign chapter: with challenges, auto-play, and rewards from which it can be played again.</summary>
sealed class CampaignBattle(string chapterID, bool tellsStory = false) : BattleKind
{
    public override BattleType Type => BattleType.Campaign;
    public override bool IsTutorialRound => TutorialManager.Instance.IsFirstChapterBattleTutorial();

    static CampaignManager Campaign => CurrentPlayer.CampaignManager;
    ChapterNodeData Chapter => field ??= Campaign.GetChapterNodeByID(chapterID)!;

    bool IsFirstClear => Data.Rewards is EndCampaignMatchData { IsFirstClear: true };

    public static AIBattleData CreateOpponent(ChapterNodeData chapter) =>
        SinglePlayerManager.CreateAI(GameData.Current.GetAIEquipmentData(chapter.Data.AINumber)) with { IsCampaignAI = true };

    public override IEnumerator FindOpponent()
    {
        Campaign.Return = new(Chapter);
        if (tellsStory)
            yield return CampaignStory.TellOpening(Chapter);
        Opponent = new ComputerOpponent(CreateOpponent(Chapter));
    }

    public static Forge.Look GetOpponentLook(ChapterNodeData chapter, MatchmakingUserData opponent) =>
        Stories.Person.LookOfOpponent(chapter.Data.AINumber, opponent.GetLook());

    public override Forge.Look OpponentLook => GetOpponentLook(Chapter, Opponent!.Match.OpponentData);

    public override PVPScene? ChooseScene(MatchmakingData match) => Chapter.Data.Scene ?? Chapter.EpisodeNode.Data.Scene;

    /// <summary>A chapter may dress the player in a skin set.</summary>
    public override Forge.Look PlayerLook
    {
        get
        {
            var id = Chapter.Data.SkinSetID;
            var data = GameData.Current;
            var set = data.GetGameDataEquipmentSkinSetById(id);
            if (id == "" || !Check.That(set != null, $"Skin set {id} not found"))
                return base.PlayerLook;
            var skins = set!.ArmorSkins.Append(set.GetWeaponSkin(CurrentPlayer.PresetManager.ActivePreset.WeaponType))
                .Select(data.GetSkin).OfType<GameDataEquipment>();
            return CurrentPlayer.Player.GetPreviewLook(CurrentPlayer.Profile.Gender, skins);
        }
    }

    public override BattleSetup Configure(BattleSetup setup) => setup with { IsPVE = true };

    /// <summary>The campaign shows neither ranks nor clans.</summary>
    public override IEnumerator Introduce(IntroducedFighter mine, IntroducedFighter enemy)
    {
        LirraAnalyticsCampaign.Instance.LogChapterBattleStart(Chapter);
        yield return base.Introduce(mine with { Rank = null, ClanName = "" }, enemy with { Rank = null, ClanName = "" });
        Loop.Enemy.Effects.ShowSmoke();
    }

    public override void InitHud(BattleDialog hud)
    {
        var panel = hud.AutoPlayPanel;
        if (AutoPlayController.GetMissingChapter() is { } missing)
        {
            panel.Lock(missing.Data.LocalizationName.Get());
            return;
        }
        var autoPlay = Campaign.AutoPlay;
        autoPlay.Follow(Loop.Gameplay);
        panel.Show(autoPlay.IsAutoPlayOn);
        panel.Toggled += () =>
        {
            panel.Show(autoPlay.ToggleAutoPlay());
            LirraAnalyticsCampaign.Instance.LogAutoPlayButtonClicked(Chapter);
        };
    }

    public override void SendEndRequest()
    {
        var weapon = CurrentPlayer.PresetManager.ActivePreset.WeaponType;
        Data.Send(new EndCampaignMatchRequest(chapterID, Chapter.EpisodeNode.EpisodeID, weapon, Data.Result), reply =>
        {
            Data.Rewards = reply;
            Equip(reply.UnlockBackground);
            LirraAnalyticsCampaign.Instance.LogCampaignBattleEnded(Data.Result.WinState switch
            {
                BattleWinState.Win => IsFirstClear ? CampaignResult.FirstClear : CampaignResult.ReplayClear,
                BattleWinState.Lose => CampaignResult.Lose,
                BattleWinState.Draw => CampaignResult.Draw,
                _ => CampaignResult.None,
            }, reply);
        });
    }

    internal override void LogEnd(BattleReport report) => LirraAnalyticsCampaign.Instance.LogChapterBattleLog(report, Chapter);

    /// <summary>The chapter's challenges, with a mark for each that was ever met.</summary>
    public override BattleResultContent DescribeResult(BattleResultContent content) =>
        content with { Challenges = ChapterChallenges.Describe(Chapter.Data) };

    public override IEnumerator ShowRewards()
    {
        yield return base.ShowRewards();
        // Back to the map, unless a button of the reward dialog says otherwise.
        Campaign.ReturnTo(ChapterDestination.Map);
        if (Data.Rewards is { } rewards && (rewards.RewardObjects.Count > 0 || rewards.GetCurrencyRewardsDict().Count > 0))
            yield return ShowAfterResult<RewardDialog>(dialog =>
            {
                dialog.Init(rewards);
                dialog.SetBackground(Chapter.EpisodeNode.Data.BackgroundID);
                dialog.RewardPanel.SetRewardsInteractable(false);
                dialog.SetShowCampaignReward();
                // The shop can lie above the rewards, and its home button closes both.
                dialog.DialogClosing += _ =>
                {
                    if (dialog.ExitStatus == DialogExitStatus.HomeButton)
                        Campaign.ReturnTo(ChapterDestination.MainMenu);
                };
            });
        if (IsFirstClear && Chapter.Data.LocalizationEnding != "")
            yield return CampaignStory.TellEnding(Chapter);
        if (Campaign.Return is { Destination: ChapterDestination.SameChapter })
            yield return PlayAgain();
    }

    /// <summary>Goes straight into the same chapter, if the player can pay for it.</summary>
    IEnumerator PlayAgain()
    {
        Campaign.ReturnTo(ChapterDestination.Map);
        CampaignManager.StartCampaignMatchBattleRequest(chapterID, isPaid =>
        {
            if (isPaid)
                Controller.ContinueWith(new CampaignBattle(chapterID));
            else
                Controller.GoToMainMenu();
        });
        // Never completes: either reply ends this battle.
        yield return LoadingOverlay.During(Wait.While(static () => true));
    }
}
