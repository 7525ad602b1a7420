/*
 * Compares the edition last announced with the current one on each tick, and pushes the tables
 * that differ. Start must run first, as it sets the edition to compare with; it lives in memory,
 * so changes across a restart are not pushed. Tables sent whole and tables sent by row use
 * separate helpers, and the event tables are gathered into one message.
 */
namespace Quenvar.Lirra.Server;

/// <summary>Pushes the changes of a new edition of the game data to all signed-in players.</summary>
sealed class LiveUpdates : ServerFeature
{
    GameData announced = null!;

    public override void Start() => announced = GameData;

    public override void Tick()
    {
        var before = announced;
        // Read once, because the property may return a newer edition on a later call, and the
        // tables must all come from the same one.
        var now = GameData;
        announced = now;
        if (before.Version == now.Version)
            return;
        PushWhole(LiveOpsEvent.GameConfig, data => data.GameConfigLive);
        PushWhole(LiveOpsEvent.UserSegments, data => data.UserSegments);
        PushRows(LiveOpsEvent.GameProducts, data => data.GameProducts);
        PushRows(LiveOpsEvent.LootBoxes, data => data.EventLootboxes);
        PushRows(LiveOpsEvent.LuckyHours, data => data.LuckyHourDataArray);
        PushRows(LiveOpsEvent.News, data => data.NewsDatas);
        var events = new EventCalendar
        {
            Seasons = FindChanged(data => data.SeasonPassDataArray), Tournaments = FindChanged(data => data.TournamentDataLiveOps),
            BossFights = FindChanged(data => data.BossFightGameData), DailyLogins = FindChanged(data => data.DailyLoginCampaigns),
        };
        if (!events.IsEmpty)
            PushToAll(LiveOpsEvent.Events, events);

        void PushWhole<T>(string name, Func<GameData, T> table)
        {
            if (JsonText.Write(table(before)) != JsonText.Write(table(now)))
                PushToAll(name, table(now));
        }

        void PushRows<T>(string name, Func<GameData, T[]> table)
        {
            if (FindChanged(table) is { Length: > 0 } changed)
                PushToAll(name, changed);
        }

        // Only new and changed rows: the game merges them by their ids.
        T[] FindChanged<T>(Func<GameData, T[]> table)
        {
            // Rows are compared by their JSON. If A and B become A, a changed B and C, the last
            // two are sent; a removed row is not reported.
            var known = table(before).Select(row => JsonText.Write(row)).ToHashSet();
            return [.. table(now).Where(row => !known.Contains(JsonText.Write(row)))];
        }
    }

    void PushToAll<T>(string name, T data)
    {
        foreach (var playerID in Server.OnlinePlayers)
            Server.Push(playerID, name, new UpdatedData<T> { Data = data });
    }
}
