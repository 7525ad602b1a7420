using Quenvar.Lirra.ClanEvents;
using Quenvar.Lirra.Clans;
using Quenvar.Lirra.Match;

namespace Quenvar.Lirra.Tournaments;

/// <summary>The first tab of the tournament: its dates, the player's card, the clan's card and the battle button.</summary>
public sealed class TournamentOverview : EventContent
{
    [Element] Label tournamentNameText = null!;
    [Element] Label tournamentDateText = null!;
    [Element] SceneObject countdown = null!;
    [Element] EventTimer tournamentTimeText = null!;
    [Element] Image playerRankIcon = null!;
    [Element] Label playerNameText = null!;
    [Element] Label playerRankNameText = null!;
    [Element] Fact playerRank = null!;
    [Element] Fact playerScore = null!;
    [Element] Fact power = null!;
    [Element] Icon clanBadge = null!;
    [Element] Label clanNameText = null!;
    [Element] Fact clanRank = null!;
    [Element] Fact clanScore = null!;
    [Element] EventTimer noteText = null!;
    [Element] Button editLoadoutButton = null!;
    [Element] Button battleButton = null!;

    static TournamentDataLiveOps Tournament => TournamentManager.GetCurrentTournamentData()!;

    protected override void OnWake()
    {
        editLoadoutButton.Clicked += () => LirraDialogHelper.ShowInventory();
        battleButton.Clicked += StartBattle;
    }

    public override void OnSelected() => TournamentManager.Instance.RequestCurrentTournamentInfo(this);

    public override void Refresh()
    {
        var cup = Tournament;
        var info = TournamentManager.Instance.CurrentTournamentInfo;
        var profile = CurrentPlayer.Profile;
        var preset = CurrentPlayer.PresetManager.ActivePreset;
        var clan = ClanSystem.Instance.PlayerClan!.Data;
        var rank = profile.GetPVPRank()!;
        var left = cup.GetPhaseTimeRemaining(TournamentPhase.Processing, GameData.Current, BackendService.Instance.ServerDateTime);
        tournamentNameText.Text = cup.LocalizationName.Get();
        tournamentDateText.Text = cup.GetDates();
        countdown.SetActive(left > TimeSpan.Zero && left.TotalHours < GameData.Current.GameConfig.TournamentEndTimeDisplay);
        tournamentTimeText.CountDown(cup, GameData.Current.GameConfig.TournamentProcessingTime);

        playerNameText.Text = profile.GetShownName();
        playerRankNameText.Text = rank.RankName.Get();
        playerRankIcon.Sprite = rank.GetRankSpritePath();
        power.Symbol = preset.WeaponType.Symbol;
        power.Title = preset.WeaponType.NameLocalizationKey.Get();
        power.Value = preset.Power.ToText();
        clanBadge.Symbol = ClanBadge.SymbolOf(clan.Badge);
        clanNameText.Text = clan.Name;
        (playerRank.Value, playerScore.Value, clanRank.Value, clanScore.Value) = info is { PersonalStat: var own, ClanStat: var ours }
            ? (ClanEventTexts.OrDash(own.Rank), own.PlayerScore.ToText(), ClanEventTexts.OrDash(ours.Rank), ours.ClanScore.ToText())
            : ("", "", "", "");

        battleButton.Interactable = left > TimeSpan.Zero;
        if (left > TimeSpan.Zero)
            noteText.Stop(clan.TournamentID != cup.TournamentID && info?.ClanStat.Rank == 0 ? GetAbsenceText() : "");
        else if (TournamentManager.GetNextTournament() is { } next)
            noteText.CountDown(next.StartDate, "tournament/overview/next-cup");
        else
            noteText.Stop("tournament/overview/tournament-ended".Get());
    }

    /// <summary>Why the clan has no place in the running tournament.</summary>
    static string GetAbsenceText()
    {
        var needed = GameData.Current.GameConfigLive.TournamentClanMemberRequirement;
        return ClanSystem.Instance.PlayerClan!.Members.Count < needed
            ? "tournament/overview/unable-to-register-message".Format(needed)
            : "tournament/overview/tournament-started-not-registered".Get();
    }

    static void StartBattle()
    {
        if (TournamentManager.Phase == TournamentPhase.Processing)
            EventProcessingDialog.Show(Tournament);
        else if (TournamentManager.Phase == TournamentPhase.Start && PresetDialogHelper.SaveValidBattlePreset())
            BattleController.Instance.StartPingRelayServers(isGood =>
            {
                if (isGood)
                    BattleController.Instance.StartTournamentBattleFlow();
            });
    }
}

/// <summary>The special modes and the scoring rules of the tournament.</summary>
public sealed class TournamentRules : EventContent
{
    [Element] Label tournamentNameText = null!;
    [Element] TournamentTopicItem specialModes = null!;
    [Element] TournamentTopicItem scoring = null!;

    public override void Refresh()
    {
        var cup = TournamentManager.GetCurrentTournamentData()!;
        var (data, culture) = (GameData.Current, CurrencyFormat.Culture);
        tournamentNameText.Text = cup.LocalizationName.Get();
        specialModes.SetSubContents(cup.SpecialModesID.Select(data.GetTournamentSpecialModeLiveOpsByID)
            .OfType<TournamentSpecialModeLiveops>().Select(mode => mode.GetDescription(data, key => key.Get(), culture)));
        scoring.SetSubContents(cup.GetTournamentRulesLiveOps(data).Select(rule => rule.GetDescription(data, key => key.Get(), culture)));
    }
}

/// <summary>What the places of the clans and of the players earn.</summary>
public sealed class TournamentRewards : EventContent
{
    [Element] Toggle clanToggle = null!;
    [Element] Toggle winsToggle = null!;
    [Element] VirtualList<BaseEventReward> list = null!;

    protected override void OnWake()
    {
        clanToggle.Changed += _ => Refresh();
        winsToggle.Changed += _ => Refresh();
    }

    public override void Refresh()
    {
        var cup = TournamentManager.GetCurrentTournamentData()!;
        list.Items = winsToggle.IsOn ? GameData.Current.TournamentEndRewardLiveOps
            : clanToggle.IsOn ? cup.GetClanRewards(GameData.Current) : cup.GetPlayerRewards(GameData.Current);
    }
}
