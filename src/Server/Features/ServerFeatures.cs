using System.Collections;

namespace Quenvar.Lirra.Server;

sealed partial class Account
{
    /// <summary>The start of the latest day on which the account was used.</summary>
    [JsonPropertyName("last_day")] public DateTime LastDay { get; set; }
}

/// <summary>All features of one server, in the order of their names.</summary>
sealed class ServerFeatures(LocalServer server) : IEnumerable<ServerFeature>
{
    readonly ServerFeature[] all = [.. server.CreateAll<ServerFeature>()];

    /// <summary>Stops two accounts from catching each other up for ever.</summary>
    readonly HashSet<Account> catchingUp = [];

    public T Get<T>() where T : ServerFeature => all.OfType<T>().First();

    public void Report<TDeed>(Account player, TDeed deed) where TDeed : Deed
    {
        foreach (var listener in all.OfType<IListener<TDeed>>())
            listener.On(player, deed);
    }

    public Account CatchUp(Account player)
    {
        if (!catchingUp.Add(player))
            return player;
        try
        {
            var today = server.Content.Data.GetDayStart(server.Clock.Now);
            if (today > player.LastDay)
            {
                player.LastDay = today;
                Array.ForEach(all, feature => feature.BeginDay(player));
            }
            Array.ForEach(all, feature => feature.CatchUp(player));
            return player;
        }
        finally
        {
            catchingUp.Remove(player);
        }
    }

    public IEnumerator<ServerFeature> GetEnumerator() => all.AsEnumerable().GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
