using Quenvar.Lirra.Data.Authoring;

namespace Quenvar.Lirra.Server;

/// <summary>The authored content of a folder, as servers use it.</summary>
sealed class ContentSource
{
    readonly string folder;
    readonly DateTime firstDay;
    readonly bool prefersPeople;

    /// <summary>Weak, because it consists of seventy thousand objects, and a server needs it for one moment in each hour.</summary>
    readonly WeakReference<Task<GameDataDocument>> document;

    public ContentSource(string folder, DateTime firstDay, bool prefersPeople)
    {
        this.folder = folder;
        this.firstDay = firstDay;
        this.prefersPeople = prefersPeople;
        var content = Task.Run(Read);
        Own = Task.Run(async () => OwnTables.Of(await content));
        document = new(Make(content));
    }

    public Task<OwnTables> Own { get; }

    /// <summary>The document from which the game data are built; read again if nobody has needed it for some time.</summary>
    public Task<GameDataDocument> Document
    {
        get
        {
            lock (document)
            {
                if (!document.TryGetTarget(out var made))
                    document.SetTarget(made = Make(Task.Run(Read)));
                return made;
            }
        }
    }

    Task<GameDataDocument> Make(Task<AuthoredContent> content) => Task.Run(async () => new GameDataDocument(await content, firstDay));

    AuthoredContent Read() => prefersPeople ? PreferPeople(AuthoredContent.Read(folder)) : AuthoredContent.Read(folder);

    /// <summary>
    /// Turns off the rules that choose a computer opponent by rating or chance. One is still offered when no person is found.
    /// </summary>
    static AuthoredContent PreferPeople(AuthoredContent content)
    {
        content["game_config_liveops"].Single().Values["ai_matchmaking_force_rating"] = -1;
        foreach (var rank in content["pvp_ranks"])
        {
            rank.Values["ai_chance"] = 0;
            rank.Values["low_win_ai_chance"] = 0;
        }
        return content;
    }

    /// <summary>The authored tables that no player gets.</summary>
    /// <param name="Residents">The authored residents.</param>
    /// <param name="Clans">The clans in which the residents begin.</param>
    /// <param name="Products">The products as authored, with the prices that only the store reads.</param>
    public sealed record OwnTables(
        IReadOnlyList<AuthoredRow> Residents, IReadOnlyList<AuthoredRow> Clans, IReadOnlyList<AuthoredRow> Products)
    {
        public static OwnTables Of(AuthoredContent content) => new(content["players"], content["clans"], content["game_products"]);
    }
}
