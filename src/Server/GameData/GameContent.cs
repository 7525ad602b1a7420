using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text.Json;
using Quenvar.Lirra.Data.Authoring;
using Quenvar.Localization;

namespace Quenvar.Lirra.Server;

/// <summary>The current game data and texts. The document is rebuilt every hour, because its events change with time.</summary>
sealed class GameContent
{
    static readonly TimeSpan lifetime = TimeSpan.FromHours(1);

    /// <summary>Read once for all servers of a process: the gallery and the tests start hundreds.</summary>
    static readonly ConcurrentDictionary<(string, DateTime, bool), ContentSource> sources = [];

    readonly string folder;
    readonly ServerClock clock;
    readonly ContentSource source;
    readonly ConcurrentDictionary<string, LanguageTexts> texts = [];
    readonly Task<Edition> first;
    Edition? current;
    Task<Edition>? next;

    public GameContent(string folder, DateTime firstDay, ServerClock clock, bool prefersPeople)
    {
        this.folder = folder;
        this.clock = clock;
        source = sources.GetOrAdd((folder, firstDay, prefersPeople), _ => new(folder, firstDay, prefersPeople));
        first = Make();
        Tables = new(folder);
    }

    public RatingChange RatingChange => field ??= RatingChange.Read(folder);
    public ServerTables Tables { get; }
    public GameData Data => Current.Data;
    public byte[] Json => Current.Json;

    /// <inheritdoc cref="ContentSource.OwnTables.Residents"/>
    public IReadOnlyList<AuthoredRow> Residents => source.Own.Result.Residents;

    /// <inheritdoc cref="ContentSource.OwnTables.Clans"/>
    public IReadOnlyList<AuthoredRow> Clans => source.Own.Result.Clans;

    /// <inheritdoc cref="ContentSource.OwnTables.Products"/>
    public IReadOnlyList<AuthoredRow> Products => source.Own.Result.Products;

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
                // It fails while a file of the content folder is being written.
                current = made.IsCompletedSuccessfully ? made.Result : current;
                next = null;
            }
            return current;
        }
    }

    Task<Edition> Make() => Task.Run(async () =>
    {
        var now = clock.Now;
        var json = (await source.Document).Build(now);
        return new Edition(now, json, JsonText.Read<GameData>(json)!);
    });

    /// <summary>Every text of a language: the interface's own and the game data's.</summary>
    public LanguageTexts GetTexts(string language) => texts.GetOrAdd(language, ReadTexts);

    LanguageTexts ReadTexts(string language)
    {
        var table = new SortedDictionary<string, string>(source.Document.Result.TextsIn(language).ToDictionary(), StringComparer.Ordinal);
        var lines = ShippedTexts.Read(folder);
        foreach (var (key, text) in ShippedTexts.Of(GameData.DefaultLanguageCode, lines).Concat(ShippedTexts.Of(language, lines)))
            table[key] = text;
        var hash = SHA256.HashData(JsonSerializer.SerializeToUtf8Bytes(table));
        var version = BitConverter.ToInt32(hash) & int.MaxValue;
        var reply = new GetLocalizationResponse { LocalizationVersion = version, HasUpdate = true, Localization = table };
        return new(version, table, RawJson.From(reply));
    }

    /// <param name="Version">The number of this table.</param>
    /// <param name="Reply">The whole table as a game gets it, written once for all.</param>
    public sealed record LanguageTexts(int Version, IReadOnlyDictionary<string, string> Table, RawJson Reply);

    sealed record Edition(DateTime Time, byte[] Json, GameData Data);
}
