using Quenvar.Numerics;

namespace Quenvar.Bench;

// The player's actions in the clan: donations, event rewards, boss fights and tournament matches.
sealed partial class Career
{
    /// <summary>Copies of a card in the deck that the player does not donate.</summary>
    const int CopiesKept = 10;

    readonly HashSet<string> claimedEvents = [];

    void VisitClan()
    {
        if (User.ClanID == "" && User.Level >= GameData.GameConfigLive.ClanUnlockLevel
            && player.Ask(new GetRecommendedClans()).RecommendedClans.FirstOrDefault(clan => clan.Type == ClanType.Open) is { } open)
            player.Ask(new JoinClanRequest(open.ID));
        if (User.ClanID == "")
            return;
        TradeCards();
        ClaimEventRewards();
    }

    void TradeCards()
    {
        var members = player.Ask(new GetPlayerClan()).Clan.MembersData;
        var me = members.Single(member => member.PlayerID == User.PlayerId);
        if (me.CanClaimCardRequest(Now))
            player.Ask(new ClaimDonation(User.ClanID));
        else if (me.CanRequestCardDonation(Now) && player.Deck.Where(card => card.GetGameData(GameData)!.Rarity != Rarity.Legendary
            && !card.IsMaximumLevel(GameData) && !card.HasEnoughCardToUpgrade(GameData)).MinBy(card => card.Level) is { } wanted)
            player.Ask(new RequestCardDonation(User.ClanID, wanted.GameDataID));
        foreach (var other in members)
        {
            var card = Data.Cards.Find(other.DonationRequest.GameDataCardID);
            var spare = card == null ? 0 : player.Deck.Contains(card) ? card.Amount - CopiesKept : card.Amount;
            if (me.GetDonatableAmount(other, spare, Now) is > 0 and var amount)
                me = player.Ask(new SendCardDonation(User.ClanID, other.PlayerID, amount)).DonorClanMemberData;
        }
    }

    void ClaimEventRewards()
    {
        if (GameData.TournamentDataLiveOps.GetCurrent(Now) is { } cup && HasEnded(cup))
            player.Ask(new RequestTournamentReward());
        if (GameData.BossFightGameData.GetCurrent(Now) is not { } fight)
            return;
        if (HasEnded(fight))
            player.Ask(new RequestBossFightClaimClanReward());
        var info = player.Ask(new RequestBossFightInfo());
        var joined = player.Ask(new GetPlayerClan()).Clan.MembersData.Single(member => member.PlayerID == User.PlayerId).JoinTimestamp;
        foreach (var milestone in fight.GetMilestones(GameData, fight.GetEventPhase(Now, GameData.GameConfig.BossFightProcessingTime),
            info.BossInfo!.BossKilledDict, joined, info.ClaimedMilestoneRewards.Keys))
            if (milestone.Status == BossFightClaimStatus.Claimable)
                player.Ask(new RequestBossFightClaimMilestoneReward(milestone.BossSet.BossSetID, milestone.ClaimNumber));

        bool HasEnded(IClanEvent clanEvent) =>
            clanEvent.EndDate <= Now && Now < clanEvent.GetRewardingEndDate() && claimedEvents.Add(clanEvent.ID);
    }

    bool TryFightBoss()
    {
        if (User.ClanID == "" || GameData.BossFightGameData.GetCurrent(Now) is not { } fight
            || fight.GetEventPhase(Now, GameData.GameConfig.BossFightProcessingTime) != BossFightPhase.Start)
            return false;
        var info = player.Ask(new RequestBossFightInfo()).BossInfo!;
        if (info.BattleAttempt == 0 || Now < info.RespawnTime || Now < info.Cooldown)
            return false;
        var number = info.BossRemainingHPDict.First(boss => boss.Value > 0).Key;
        var hp = player.Ask(new RequestBossFightStartBattle(number)).BossRemainingHP;
        var (row, boss) = (GameData.GetAIEquipmentData(number)!, GameData.GetBossDataByAINumber(number));
        var opponent = Describe(row, User.Level, boss, isStory: true);
        var result = Fight("boss", opponent, opponent.AIBattleData!.GetDifficulty(FP.Ratio(hp, row.AIHealth)),
            setup => setup with { IsPVE = true, IsBossFight = true, BossHP = hp });
        player.Ask(new EndBossFightMatchRequest(number, result.DamageDone));
        return true;
    }

    bool TryFightInTournament()
    {
        if (User.ClanID == "" || tournamentFights == TournamentFightsPerDay || GameData.TournamentDataLiveOps.GetCurrent(Now) is not { } cup
            || cup.GetTournamentPhase(Now, GameData.GameConfig.TournamentProcessingTime) != TournamentPhase.Start)
            return false;
        tournamentFights++;
        var match = player.FindTournamentMatch();
        player.Ask(new StartRoundRequest(match.RoomId));
        TournamentScoringController scoring = null!;
        var modes = cup.SpecialModesID.Select(GameData.GetTournamentSpecialModeLiveOpsByID).OfType<TournamentSpecialModeLiveops>();
        var result = Fight("tournament", match.OpponentData, match.OpponentData.User.GetPVPRank(GameData)?.AIDifficulty,
            setup => setup with { SpecialMode = new TournamentSpecialModeController(GameData, modes) },
            gameplay => scoring = new(gameplay, cup.GetTournamentRulesLiveOps(GameData)));
        player.Ask(new EndTournamentMatchRequest(match.RoomId, result, scoring.PlayerTotalScore));
        return true;
    }
}
