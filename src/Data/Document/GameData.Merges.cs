namespace Quenvar.Lirra.Data;

// Pushed rows replace those of the same id in their place; new ones come last.
public sealed partial class GameData
{
    public void UpdateEventLootboxes(EventLootBoxData[] rows) => EventLootboxes = Merged(EventLootboxes, rows, row => row.ID);
    public void UpdateLuckyHours(LuckyHourData[] rows) => LuckyHourDataArray = Merged(LuckyHourDataArray, rows, row => row.EventID);

    public void UpdateEvents(EventCalendar events)
    {
        SeasonPassDataArray = [.. Merged(SeasonPassDataArray, events.Seasons, row => row.SeasonID).OrderBy(season => season.StartDate)];
        TournamentDataLiveOps = Merged(TournamentDataLiveOps, events.Tournaments, row => row.TournamentID);
        BossFightGameData = Merged(BossFightGameData, events.BossFights, row => row.BossEventID);
        DailyLoginCampaigns = Merged(DailyLoginCampaigns, events.DailyLogins, row => row.Id);
    }

    static T[] Merged<T>(T[] known, T[] pushed, Func<T, string> idOf) =>
        [.. known.Concat(pushed).GroupBy(idOf).Select(same => same.Last())];
}

/// <summary>Rows of the game data that come and go with time. Pushed ones are new or changed.</summary>
public sealed record EventCalendar
{
    [JsonPropertyName("season_data")] public SeasonPassData[] Seasons { get; init; } = [];
    [JsonPropertyName("tournament_data_liveops")] public TournamentDataLiveOps[] Tournaments { get; init; } = [];
    [JsonPropertyName("boss_event_liveops")] public BossFightGameData[] BossFights { get; init; } = [];
    [JsonPropertyName("daily_login_campaign")] public GameDataDailyLoginCampaign[] DailyLogins { get; init; } = [];

    [JsonIgnore] public bool IsEmpty => Seasons.Length + Tournaments.Length + BossFights.Length + DailyLogins.Length == 0;
}
