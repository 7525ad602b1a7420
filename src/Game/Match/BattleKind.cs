using Quenvar.Lirra.Battle;
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.Quests;
using Quenvar.Lirra.Ranks;

namespace Quenvar.Lirra.Match;

/// <summary>
/// What sets one kind of battle apart: its opponent, its rules, its end request, its result and the way home. <see cref="FightFlow"/>
/// asks for these in the order in which they stand here. One object serves one battle:
/// <c>BattleController.Instance.StartFlow(new CampaignBattle(chapterID))</c>.
/// </summary>
public abstract class BattleKind
{
    public abstract BattleType Type { get; }

    /// <summary>Set by <see cref="FindOpponent"/>.</summary>
    public IBattleOpponent? Opponent { get; protected set; }

    /// <summary>The match and its rounds so far. It exists from the moment in which the opponent is found.</summary>
    public BattleDataManager Data { get; internal set; } = null!;

    protected static BattleController Controller => BattleController.Instance;
    protected static BattleLoop Loop => BattleLoop.Instance;

    /// <summary>Sets <see cref="Opponent"/>, or aborts the battle.</summary>
    public abstract IEnumerator FindOpponent();

    /// <summary>The arena: that of the lower of both ranks, unless the kind has its own. Both fighters must find the same.</summary>
    public virtual PVPScene? ChooseScene(MatchmakingData match) =>
        match.Data.Values.Select(fighter => fighter.User.GetPVPRank()).OfType<PVPRank>().MinBy(rank => rank.Rank)?.Scene;

    public virtual Forge.Look PlayerLook => MatchFighters.PlayerLook;
    public virtual Forge.Look OpponentLook => Opponent!.Match.OpponentData.GetLook();

    /// <summary>Changes the rules of the fight. Read game data from <see cref="BattleSetup.Data"/>, which no live update changes.</summary>
    public virtual BattleSetup Configure(BattleSetup setup) => setup;

    /// <summary>Under which tab of the match history the rounds are kept; null records no replay.</summary>
    public virtual ReplayType? RecordAs => null;

    /// <summary>When a person leaves after the start, the computer plays on instead of the battle ending.</summary>
    public virtual bool HasSubstitute => false;

    /// <summary>Called before the fight begins, to listen to its events.</summary>
    public virtual void OnFightCreated(MainGameplayManager gameplay) { }

    /// <summary>Starts ambience and music, and presents the fighters.</summary>
    public virtual IEnumerator Introduce(IntroducedFighter mine, IntroducedFighter enemy)
    {
        Loop.PlayAmbience();
        Loop.Sounds.PlayMusic();
        yield return BattleIntroductionController.Play(mine, enemy, canWait: Opponent is ComputerOpponent);
    }

    /// <summary>The coming round has no timer, and cards are dealt in the order of the deck.</summary>
    public virtual bool IsTutorialRound => false;

    /// <summary>The coming round opens with its number.</summary>
    public virtual bool AnnouncesRound => true;

    /// <summary>Adds to the HUD, which is new in each round.</summary>
    public virtual void InitHud(BattleDialog hud) { }

    public virtual void InitRoundResult(RoundResultDialog dialog) => dialog.Init(Data.LastRoundResult, Data.BattleFinished);

    /// <summary>Reports a battle that was decided or interrupted, through <see cref="BattleDataManager.Send"/>.</summary>
    public abstract void SendEndRequest();

    /// <summary>A film that takes the place of the finale, the result and the rewards.</summary>
    public virtual CutsceneIDs? ClosingFilm => null;

    /// <summary>The server has accepted the result, and the finale begins.</summary>
    public virtual void OnFinaleStarted() => Loop.Sounds.FadeMusicVolume();

    /// <summary>Logs the analytics event that sums up the battle.</summary>
    internal virtual void LogEnd(BattleReport report) => LirraAnalyticsBattle.Instance.LogBattleEnd(report);

    /// <summary>Adds to the result screen, which already has the rounds and the damage.</summary>
    public virtual BattleResultContent DescribeResult(BattleResultContent content) => content;

    /// <summary>The screens after the result: a new level, a new rank. Where nothing changed nothing shows.</summary>
    public virtual IEnumerator ShowRewards()
    {
        var xpBefore = Data.XpBeforeBattle;
        var before = Data.RankBeforeBattle;
        var profile = CurrentPlayer.Profile;
        var canLevelUp = GameData.Current.GetPlayerLevelByXP(xpBefore)?.PlayerLevel < GameData.Current.MaxPlayerLevel;
        if (profile.XP > xpBefore && canLevelUp)
            yield return ShowAfterResult<QuestClaimXPRewardDialog>(dialog => dialog.Init(profile.XP - xpBefore));
        if (before != null && profile.GetPVPRank() is { } after && after.Rank != before.Rank)
            yield return ShowAfterResult<RankProgressDialog>(dialog => dialog.Init(before, after));
    }

    /// <summary>Called at the end of a complete battle, to set what opens in the main menu.</summary>
    public virtual void OnGoingHome() { }

    /// <summary>Shows a dialog until it closes. The first one takes the place of the result screen.</summary>
    protected static Wait ShowAfterResult<T>(Action<T> prepare) where T : LirraDialog
    {
        if (DialogManager.Instance.GetDialogByType<BattleResultDialog>() is { IsAlive: true, IsClosing: false } result)
        {
            result.Close();
            Loop.StopAmbience();
        }
        var dialog = DialogManager.Show(prepare);
        // Otherwise the arena would flash up between this dialog and the next screen.
        dialog.DialogClosing += _ => World.Current.Stage = null;
        // Does not wait for the overlay to fade, so that the next screen can come while the overlay still covers this one.
        return Wait.While(() => dialog.IsAlive);
    }

    /// <summary>Waits for the end of a film. A missing film ends at once.</summary>
    protected internal static Wait PlayFilm(CutsceneIDs film)
    {
        var end = new YieldTrigger();
        CutscenesPlayer.Instance.Play(film, end.Finish);
        return end;
    }

    /// <summary>Activates a background that the battle unlocked, unless the player's active one is rarer.</summary>
    protected static void Equip(PlayerBackground? unlocked)
    {
        if (unlocked != null && (CurrentPlayer.Data.GetActiveBackground() is not { } active || RarityOf(unlocked) >= RarityOf(active)))
            CurrentPlayer.Send(new ActivateCosmeticRequest(unlocked.CosmeticID),
                _ => LirraAnalyticsCosmetic.Instance.LogCosmeticItem(unlocked, isEquipped: true, sessionID: null));

        static int RarityOf(PlayerBackground background) =>
            GameData.Current.GetGameDataBackgroundById(background.CosmeticID)?.Rarity.RarityLevel ?? 0;
    }
}
