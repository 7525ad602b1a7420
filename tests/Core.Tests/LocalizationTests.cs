/*
 * Follows texts from the shipped table, through a server's update, to the cache that outlives a
 * restart, then checks how durations and Thai marks are written. Start plays the restart: it drops
 * the singletons but leaves the session's folder, so a cached language is found again. The faked
 * source notes each question in asked and replies at once with answer, so a download is over when
 * the call returns.
 */
using Quenvar.Localization;

namespace Quenvar.Tests;

public sealed class LocalizationTests : IDisposable
{
    /// <summary>
    /// In this raw string the \n is a backslash and a letter, and the manager makes a line break of
    /// it.
    /// </summary>
    const string Shipped = """
        localization_key,en,th
        greeting,"Hello, \nyou",Sawasdee
        only-here,English,
        common/time-format/days,{0}d,{0} wan
        """;

    readonly TestSession session = new();
    readonly List<(string Language, int Version)> asked = [];
    /// <summary>
    /// Null stands for a failed download. The error text is passed every time but counts only then.
    /// </summary>
    LocalizationUpdate? answer;

    public void Dispose() => session.Dispose();

    LocalizationManager Start()
    {
        Singleton.ClearAllSingleton();
        var manager = LocalizationManager.Instance;
        manager.Init(
            new() { SupportedLanguages = [new() { LanguageCode = "en" }, new() { LanguageCode = "th" }], DefaultLanguageCode = "en" },
            Shipped);
        manager.Source = (language, version, take) =>
        {
            asked.Add((language, version));
            take(answer, "no answer");
        };
        return manager;
    }

    [Fact]
    public void The_shipped_texts_serve_until_a_server_sends_its_own()
    {
        var manager = Start();
        Assert.Equal("Hello, \nyou", "greeting".Get());
        Assert.Equal("[!]missing", "missing".Get());
        Assert.Equal("", "missing".Get(""));

        answer = new(12, true, new Dictionary<string, string> { ["greeting"] = "Good evening" });
        manager.Download();
        Assert.Equal("Good evening", "greeting".Get());
        // The server's texts replace the shipped ones as a whole, so a key it leaves out is
        // missing even though the table has it.
        Assert.Equal("[!]only-here", "only-here".Get());

        manager = Start();
        answer = new(12, false, new Dictionary<string, string>());
        manager.Download();
        manager.Download("th");
        // -1 says that nothing is cached for the language. After the restart English is asked for
        // with its version 12, but Thai with -1, because the cache holds English.
        Assert.Equal([("en", -1), ("en", 12), ("th", -1)], asked);
    }

    [Fact]
    public void A_language_from_the_shipped_texts_never_passes_for_the_cached_one()
    {
        var manager = Start();
        answer = new(12, true, new Dictionary<string, string> { ["greeting"] = "Good evening" });
        manager.Download();
        manager.ChangeLanguage("th", usePreloaded: true);

        manager = Start();
        // The choice of Thai outlives the restart, yet the version is -1: the cached file holds
        // English and must not be taken for Thai.
        Assert.Equal(("th", "Sawasdee", -1), (manager.CurrentLanguageCode, "greeting".Get(), manager.CacheVersion));
        manager.ChangeLanguage("en", usePreloaded: true);
        manager = Start();
        Assert.Equal(("Good evening", 12), ("greeting".Get(), manager.CacheVersion));

        // A cache that can't be read counts as none, and the shipped texts step in.
        FileWrapper.Save("languageData.json", "{");
        manager = Start();
        Assert.Equal(("Hello, \nyou", -1), ("greeting".Get(), manager.CacheVersion));
    }

    [Fact]
    public void A_failed_download_changes_nothing_and_lets_the_waiting_go_on()
    {
        var manager = Start();
        var events = 0;
        manager.LanguageDataParsed += () => events++;
        manager.ChangeLanguage("th");
        // The event is raised once although nothing was parsed, so whoever waits for it goes on,
        // still in English.
        Assert.Equal(("en", 1), (manager.CurrentLanguageCode, events));
        Assert.Contains("Error downloading localization file: no answer", session.Reports);
    }

    /// <summary>
    /// Units above the biggest wanted are folded into it: 1 day and 2 hours are 26h. Fractions are
    /// cut, not rounded, so 59.9 seconds show as 59s. Units after the first have two digits.
    /// </summary>
    [Theory]
    [InlineData("1.02:03:04", TimeFormat.Component.Day, TimeFormat.Component.Second, "1d 02h 03m 04s")]
    [InlineData("1.02:00:59", TimeFormat.Component.Hour, TimeFormat.Component.Minute, "26h 00m")]
    [InlineData("00:00:59.9", TimeFormat.Component.Second, TimeFormat.Component.Second, "59s")]
    [InlineData("01:30:00", TimeFormat.Component.Auto, TimeFormat.Component.Auto, "1h 30m 00s")]
    public void Durations_show_the_wanted_units(string duration, TimeFormat.Component biggest, TimeFormat.Component smallest,
        string expected) =>
        Assert.Equal(expected, TimeFormat.Format(TimeSpan.Parse(duration), biggest, smallest));

    /// <summary>
    /// The first unit is low enough or high enough to leave room for the count: 30 seconds in two
    /// units start at 0m. A count of 7 is held to the four units there are.
    /// </summary>
    [Theory]
    [InlineData("00:00:30", 2, "0m 30s")]
    [InlineData("01:30:00", 2, "1h 30m")]
    [InlineData("2.00:00:00", 3, "2d 00h 00m")]
    [InlineData("00:00:05", 7, "0d 00h 00m 05s")]
    public void Durations_show_as_many_units_as_wanted(string duration, int count, string expected) =>
        Assert.Equal(expected, TimeFormat.Format(TimeSpan.Parse(duration), TimeFormat.Component.Auto, count));

    [Theory]
    [InlineData("3.00:00:00", "3d")]
    [InlineData("00:00:20", "0m")]
    public void The_biggest_unit_alone_is_never_below_the_smallest_allowed(string duration, string expected) =>
        Assert.Equal(expected, TimeFormat.FormatBiggestComponentOnly(TimeSpan.Parse(duration)));

    /// <summary>
    /// A tone mark moves to a private-use form that suits the consonant: U+0E1B reaches up into its
    /// place, U+0E01 doesn't. After U+0E1B the vowel U+0E33 is split, so that its ring can move
    /// too. U+0E0D itself changes to make room for a vowel below, and a mark without a consonant
    /// stays.
    /// </summary>
    [Theory]
    [InlineData("\u0E1B\u0E48", "\u0E1B\uF705")]
    [InlineData("\u0E01\u0E48", "\u0E01\uF70A")]
    [InlineData("\u0E01\u0E48\u0E33", "\u0E01\u0E48\u0E33")]
    [InlineData("\u0E1B\u0E48\u0E33", "\u0E1B\uF711\uF713\u0E32")]
    [InlineData("\u0E1B\u0E35\u0E48", "\u0E1B\uF702\uF713")]
    [InlineData("\u0E0D\u0E38", "\uF70F\u0E38")]
    [InlineData("\u0E48", "\u0E48")]
    public void Thai_marks_move_out_of_each_others_way(string text, string expected) =>
        Assert.Equal(expected, ThaiFontAdjuster.Adjust(text));
}
