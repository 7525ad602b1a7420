namespace Quenvar.Lirra.Server;

/// <summary>Counts those figures of a profile that come from deeds of other features.</summary>
sealed class CareerFigures : ServerFeature, IListener<MatchEnded>, IListener<RewardGranted>, IListener<CardsDonated>
{
    /// <summary>Whatever a player owns, he has found: also what he began with, or got before it was counted.</summary>
    public override void CatchUp(Account player)
    {
        var stats = player.Data.PlayerStats.Stats;
        stats.CardsFound = Math.Max(stats.CardsFound, player.Data.Cards.Count);
        stats.EquipmentFound = Math.Max(stats.EquipmentFound, player.Data.Equipments.Count);
    }

    public void On(Account player, MatchEnded deed)
    {
        if (deed.Kind != MatchKind.Ranked)
            return;
        var threshold = (float)GameData.GameConfig.CloseCallValueFP;
        player.Data.PlayerStats.Stats.CloseCall += deed.Result.RoundResults.Zip(deed.Result.HPRemaining).Take(StoredMatch.MaxRounds)
            .Count(round => round.First == BattleWinState.Win && round.Second <= threshold);
    }

    public void On(Account player, RewardGranted deed)
    {
        var stats = player.Data.PlayerStats.Stats;
        stats.EquipmentFound += deed.Reward.Type == RewardType.Equipment ? deed.Reward.Amount : 0;
        stats.CardsFound = Math.Max(stats.CardsFound, player.Data.Cards.Count);
    }

    public void On(Account player, CardsDonated deed) => player.Data.PlayerStats.Stats.TotalDonations += deed.Amount;
}
