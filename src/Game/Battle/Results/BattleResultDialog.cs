namespace Quenvar.Lirra.BattleUI;

/// <summary>Shows how a battle ended, and its rewards. In a tournament the first press shows the clan's page.</summary>
public sealed class BattleResultDialog : LirraDialog
{
    const float LuckyHourPause = 1;

    /// <summary>Of a page that ends with the rewards.</summary>
    const float ShortPageHeight = 330;

    [Element] BattleResultIcon resultIcon = null!;
    [Element] SceneObject battlePage = null!;
    [Element] SceneObject clanPage = null!;
    [Element] SceneObject figures = null!;
    [Element] Label roundsWonValue = null!;
    [Element] Label roundsLostValue = null!;
    [Element] Label damageDoneValue = null!;
    [Element] Label damageAvoidedValue = null!;
    [Element] SceneObject rewardPanel = null!;
    [Element] SceneObject currencyReward = null!;
    [Element] SlidingNumber currencyValue = null!;
    [Element] SceneObject multiplier = null!;
    [Element] Label multiplierText = null!;
    [Element] SceneObject scoreReward = null!;
    [Element] Icon scoreIcon = null!;
    [Element] SlidingNumber scoreValue = null!;
    [Element] RankProgressionPanel rankProgression = null!;
    [Element] Column challenges = null!;
    [Element] SceneObject bossPanel = null!;
    [Element] SceneObject bossFigures = null!;
    [Element] SceneObject tooLatePanel = null!;
    [Element] Icon bossClanBadge = null!;
    [Element] Label bossClanName = null!;
    [Element] Label bossName = null!;
    [Element] Label damageDealt = null!;
    [Element] Label bossHPRemaining = null!;
    [Element] Label remainingFights = null!;
    [Element] Label clanBossScore = null!;
    [Element] Icon clanBadge = null!;
    [Element] Label clanName = null!;
    [Element] Label clanScore = null!;
    [Element] GetStrongerPanel getStrongerPanel = null!;
    [Element] Button resultNextButton = null!;
    [Element] Button resultFightButton = null!;
    [Element] Button backButton = null!;
    [Element] Button homeButton = null!;
    BattleResultContent result = new(default);
    Action goBack = null!;
    bool hasCounted;

    /// <summary>Raised when the player leaves; true if he wants another fight at once.</summary>
    public event Action<bool>? NextClicked;

    protected override void OnWake()
    {
        base.OnWake();
        resultNextButton.Clicked += () => Next(false);
        resultFightButton.Clicked += () => Next(true);
        backButton.Visible = homeButton.Visible = false;
        goBack = () =>
        {
            ShowCannotGoBack();
            // Otherwise Enter would start the next ranked match.
            World.Input.Show(resultNextButton);
        };
        scoreValue.Format = score => score.ToChange();
    }

    public void SetButtonText(string text) => resultNextButton.Text = text;

    /// <summary>Adds the ways out of a replay. The back key takes the first one.</summary>
    public void AllowLeaving(Action goBack, Action goHome)
    {
        this.goBack = goBack;
        backButton.Visible = homeButton.Visible = true;
        backButton.Clicked += goBack;
        homeButton.Clicked += goHome;
    }

    public void Init(BattleResultContent content)
    {
        result = content;
        clanPage.SetActive(false);
        resultFightButton.Visible = content.CanFightAgain;
        resultNextButton.Style = content.CanFightAgain ? "secondary" : "primary";
        resultNextButton.Text = (content.CanFightAgain ? "battle/result/button-mainmenu" : "battle/result/button-text").Get();
        getStrongerPanel.Visible = content.CanGetStronger;
        getStrongerPanel.Init(content.WinState, () => Next(false));
        figures.SetActive(content.Boss == null);
        bossPanel.SetActive(content.Boss != null);
        roundsWonValue.Text = $"{content.RoundsWon}";
        roundsLostValue.Text = $"{content.RoundsLost}";
        damageDoneValue.Text = content.DamageDone.ToText();
        damageAvoidedValue.Text = content.DamageAvoided.ToText();
        rankProgression.Visible = content.Rank != null;
        foreach (var challenge in content.Challenges)
            World.Layouts.Build<ChallengeInfoItem>(challenges.Object).Init(challenge);
        InitRewards(content.Rewards);
        if (content.Boss is { } boss)
            InitBoss(boss);
        if (content.Clan is { } clan)
        {
            clanName.Text = clan.ClanName;
            clanBadge.Symbol = clan.ClanBadge;
            clanScore.Text = clan.Score.ToText();
        }
    }

    void InitRewards(BattleResultRewards? rewards)
    {
        // Above the rank's progress a hidden reward would leave a gap, so it shows 0.
        var hasRank = result.Rank != null;
        rewardPanel.SetActive(rewards != null && (hasRank || rewards.SoftCurrency > 0 || rewards.Score != 0));
        multiplier.SetActive(false);
        if (rewards == null)
            return;
        if (!hasRank)
            battlePage.Rect.Height = ShortPageHeight;
        currencyReward.SetActive(hasRank || rewards.SoftCurrency > 0);
        currencyValue.SetNumber(0);
        scoreReward.SetActive(hasRank || rewards.Score != 0);
        scoreIcon.Symbol = rewards.IsTournament ? "cup" : "rating";
        scoreValue.SetNumber(0);
        scoreValue.Color = World.Screen.Painter.FindColor(rewards.Score switch { < 0 => "error", 0 => "textPrimary", _ => "success" });
    }

    void InitBoss(BossFightOutcome boss)
    {
        bossFigures.SetActive(!boss.IsTooLate);
        tooLatePanel.SetActive(boss.IsTooLate);
        bossClanName.Text = boss.ClanName;
        bossClanBadge.Symbol = boss.ClanBadge;
        bossName.Text = boss.BossName;
        damageDealt.Text = boss.DamageDealt < 1 ? "-" : boss.DamageDealt.ToText();
        bossHPRemaining.Text = boss.RemainingHP.ToText();
        clanBossScore.Text = boss.ClanScore.ToText();
        remainingFights.Text = $"{"boss-fight/overview/remaining-fight".Get()} {boss.Attempts}/{boss.MaxAttempts}";
    }

    protected override void OnCreated()
    {
        if (result.Boss is { IsTooLate: true })
            resultIcon.ShowTooLate();
        else if (result.Boss is { IsTimeOut: true })
            resultIcon.ShowTimeOut();
        else if (result.Winner is { } winner)
            resultIcon.ShowWinner(winner);
        else
            resultIcon.Show(result.WinState);
    }

    protected override void OnActive()
    {
        // Also called when the get-stronger dialog closes.
        if (hasCounted)
            return;
        hasCounted = true;
        if (result.Rewards is { Score: not 0 and var score })
            scoreValue.SetTargetNumber(score, 0);
        if (result.Rank is { } rank && rankProgression.IsActive)
            rankProgression.Play(rank);
        if (result.Rewards is { SoftCurrency: > 0 } rewards)
            StartRoutine(CountCurrency(rewards));
    }

    /// <summary>Counts up to the earned amount first, then to the amount with the lucky hour's factor.</summary>
    IEnumerator CountCurrency(BattleResultRewards rewards)
    {
        var basic = rewards.SoftCurrency / Math.Max(1, rewards.LuckyHourMultiplier);
        currencyValue.SetTargetNumber(basic, 0);
        if (rewards.LuckyHourMultiplier <= 1)
            yield break;
        yield return Wait.Until(() => currencyValue.IsAnimationFinished);
        yield return Wait.RealSeconds(LuckyHourPause);
        multiplier.SetActive(true);
        multiplierText.Text = $"x{rewards.LuckyHourMultiplier}";
        currencyValue.SetTargetNumber(rewards.SoftCurrency, basic);
    }

    void Next(bool battleAgain)
    {
        resultIcon.StopSound();
        if (result.Clan != null && !clanPage.ActiveSelf)
        {
            battlePage.SetActive(false);
            clanPage.SetActive(true);
            return;
        }
        NextClicked?.Invoke(battleAgain);
    }

    public override void OnBackButton() => goBack();
}
