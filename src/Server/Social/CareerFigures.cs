namespace Quenvar.Lirra.Server;

/// <summary>Counts those figures of a profile that come from deeds of other features, and keeps the game's copy of them current.</summary>
sealed class CareerFigures : ServerFeature, IListener<MatchEnded>, IListener<RewardGranted>, IListener<CardsDonated>
{
    public override void CatchUp(Account player) => Count(player);

    /// <summary>The reply to the end of a ranked match carries the figures.</summary>
    public void On(Account player, MatchEnded deed)
    {
        if (deed.Kind != MatchKind.Ranked)
            return;
        var threshold = (float)GameData.GameConfig.CloseCallValueFP;
        player.Data.PlayerStats.Stats.CloseCall += deed.Result.RoundResults.Zip(deed.Result.HPRemaining).Take(StoredMatch.MaxRounds)
            .Count(round => round.First == BattleWinState.Win && round.Second <= threshold);
    }

    public void On(Account player, RewardGranted deed) =>
        Count(player, newEquipment: deed.Reward.Type == RewardType.Equipment ? deed.Reward.Amount : 0);

    public void On(Account player, CardsDonated deed) => Count(player, donated: deed.Amount);

    /// <summary>The found figures are at least what the player owns, which covers the starting items.</summary>
    void Count(Account player, int newEquipment = 0, int donated = 0)
    {
        var data = player.Data;
        var stats = data.PlayerStats.Stats;
        var counted = (
            Math.Max(stats.CardsFound, data.Cards.Count),
            Math.Max(stats.EquipmentFound + newEquipment, data.Equipments.Count),
            stats.TotalDonations + donated);
        if (counted == (stats.CardsFound, stats.EquipmentFound, stats.TotalDonations))
            return;
        (stats.CardsFound, stats.EquipmentFound, stats.TotalDonations) = counted;
        Push(player, PlayerStatsEvent.ActionName, new PlayerStatsEvent { PlayerStats = data.PlayerStats });
    }
}
