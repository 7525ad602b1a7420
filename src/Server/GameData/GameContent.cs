using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text.Json;
using Quenvar.Json;
using Quenvar.Lirra.Data.Authoring;
using Quenvar.Localization;

namespace Quenvar.Lirra.Server;

/// <summary>The current game data and texts. The document is rebuilt every hour, because its events change with time.</summary>
sealed class GameContent
{
    static readonly TimeSpan lifetime = TimeSpan.FromHours(1);

    /// <summary>
    /// Read once for all servers of a process: the gallery and the tests start hundreds. Nothing changes them afterwards.
    /// </summary>
    static readonly ConcurrentDictionary<(string, DateTime, bool), (Task<OwnTables>, Task<GameDataDocument>)> sources = [];

    readonly string folder;
    readonly ServerClock clock;
    readonly Task<OwnTables> own;
    readonly Task<GameDataDocument> document;
    readonly ConcurrentDictionary<string, LanguageTexts> texts = [];
    readonly Task<Edition> first;
    Edition? current;
    Task<Edition>? next;

    public GameContent(string folder, DateTime firstDay, ServerClock clock, bool prefersPeople)
    {
        this.folder = folder;
        this.clock = clock;
        (own, document) = sources.GetOrAdd((folder, firstDay, prefersPeople), _ =>
        {
            var content = Task.Run(() => prefersPeople ? PreferPeople(AuthoredContent.Read(folder)) : AuthoredContent.Read(folder));
            return (Task.Run(async () => OwnTables.Of(await content)), Task.Run(async () => new GameDataDocument(await content, firstDay)));
        });
        first = Make();
        Tables = new(folder);
    }

    public RatingChange RatingChange => field ??= RatingChange.Read(folder);
    public ServerTables Tables { get; }
    public GameData Data => Current.Data;
    public byte[] Json => Current.Json;

    /// <inheritdoc cref="OwnTables.Residents"/>
    public IReadOnlyList<AuthoredRow> Residents => own.Result.Residents;

    /// <inheritdoc cref="OwnTables.Clans"/>
    public IReadOnlyList<AuthoredRow> Clans => own.Result.Clans;

    /// <inheritdoc cref="OwnTables.Products"/>
    public IReadOnlyList<AuthoredRow> Products => own.Result.Products;

    Edition Current
    {
        get
        {
            current ??= first.Result;
            var age = (clock.Now - current.Time).Duration();
            if (age <= lifetime)
                return current;
            // The hourly rebuild runs in the background. After the clock was shifted, the new day must show at once.
            if (age >= 2 * lifetime || clock.IsStopped)
            {
                current = Make().Result;
                next = null;
            }
            else if ((next ??= Make()) is { IsCompleted: true } made)
            {
                current = made.Result;
                next = null;
            }
            return current;
        }
    }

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

    Task<Edition> Make() => Task.Run(async () =>
    {
        var now = clock.Now;
        var json = (await document).Build(now);
        return new Edition(now, json, JsonText.Read<GameData>(json)!);
    });

    /// <summary>Every text of a language: the interface's own and the game data's.</summary>
    public LanguageTexts GetTexts(string language) => texts.GetOrAdd(language, ReadTexts);

    LanguageTexts ReadTexts(string language)
    {
        var table = new SortedDictionary<string, string>(document.Result.TextsIn(language).ToDictionary(), StringComparer.Ordinal);
        var lines = ShippedTexts.Read(folder);
        foreach (var (key, text) in ShippedTexts.Of(GameData.DefaultLanguageCode, lines).Concat(ShippedTexts.Of(language, lines)))
            table[key] = text;
        var hash = SHA256.HashData(JsonSerializer.SerializeToUtf8Bytes(table));
        var version = BitConverter.ToInt32(hash) & int.MaxValue;
        var reply = new GetLocalizationResponse { LocalizationVersion = version, HasUpdate = true, Localization = table };
        return new(version, table, RawJson.From(reply));
    }

    /// <summary>The authored tables that no player gets.</summary>
    /// <param name="Residents">The authored residents.</param>
    /// <param name="Clans">The clans in which the residents begin.</param>
    /// <param name="Products">The products as authored, with the prices that only the store reads.</param>
    sealed record OwnTables(IReadOnlyList<AuthoredRow> Residents, IReadOnlyList<AuthoredRow> Clans, IReadOnlyList<AuthoredRow> Products)
    {
        public static OwnTables Of(AuthoredContent content) => new(content["players"], content["clans"], content["game_products"]);
    }

    /// <param name="Version">The number of this table.</param>
    /// <param name="Reply">The whole table as a game gets it, written once for all.</param>
    public sealed record LanguageTexts(int Version, IReadOnlyDictionary<string, string> Table, RawJson Reply);

    sealed record Edition(DateTime Time, byte[] Json, GameData Data);
}
