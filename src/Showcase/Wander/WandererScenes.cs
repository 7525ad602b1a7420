using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Showcase;

/// <summary>What some runs of the wanderer begin with, because chance would hardly ever lead there.</summary>
static class WandererScenes
{
    static readonly TimeSpan beforeEnd = TimeSpan.FromMinutes(20);

    /// <summary>Every third run begins while a clan event counts its last battles.</summary>
    public static void ChooseStart(LocalServer server, int seed)
    {
        IClanEvent[] events = [.. server.Content.Data.TournamentDataLiveOps, .. server.Content.Data.BossFightGameData];
        var coming = events.Where(one => one.EndDate > server.Clock.Now).OrderBy(one => one.EndDate).ToArray();
        if (seed % 3 == 0)
            server.Clock.Now = coming[seed / 3 % coming.Length].EndDate - beforeEnd;
    }

    /// <summary>Another country has a button of its own in the shop, and officers have applicants to answer.</summary>
    public static void Set(LocalServer server, Account player, int seed)
    {
        player.Data.User.Region = seed % 5 < 2 ? "JP" : player.Data.User.Region;
        if (player.Data.User.ClanID != "")
            new ClanScenes(server, player).Apply(3);
    }
}
