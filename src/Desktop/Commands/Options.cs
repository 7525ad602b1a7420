using System.CommandLine.Parsing;
using Quenvar.Engine;
using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Desktop;

/// <summary>The options that several commands share, and the means to declare one.</summary>
static class Options
{
    public static readonly Option<string> Folder = Text("--folder", "DIR", "Where the data lies, if not at the usual place.");
    public static readonly Option<string> Language = Text("--language", "CODE", "en, de, or a made-up one: long, rtl.");
    public static readonly Option<QualityLevel?> Quality = new("--quality") { HelpName = "low|medium|high", Description = "The graphics." };
    public static readonly Option<int?> Seed = new("--seed") { HelpName = "N", Description = "Makes the draws repeat." };
    public static readonly Option<string> Only = Text("--only", "A,B", "Takes only those with these names.");

    public static readonly Option<TimeSpan?> Shift = Parsed<TimeSpan?>("--shift", "DAYS",
        "Runs the server's clock ahead, such as 1.5, on a copy of the players.",
        text => double.TryParse(text, out var days) && Math.Abs(days) < 36_500 ? TimeSpan.FromDays(days) : null);

    public static readonly Option<(int, int)?> Size =
        Parsed("--size", "WIDTHxHEIGHT", "Of the window; 1280x720 without it, or more for the game on a fine screen.",
            text => ParsePair(text, 'x'));

    public static readonly Option<(int, int)?> Part = Parsed("--part", "I/N", "Takes every Nth, beginning with the Ith.",
        text => ParsePair(text, '/') is var (index, count) && index <= count ? (index, count) : ((int, int)?)null);

    public static Option<string> Text(string name, string value, string description) =>
        new(name) { HelpName = value, Description = description, Validators = { RefuseOptions } };

    public static Option<bool> Switch(string name, string description) => new(name) { Description = description };

    public static Option<int?> Number(string name, string description, int least = 0, int most = int.MaxValue) => new(name)
    {
        HelpName = "N", Description = description,
        CustomParser = result => Parse(result, most == int.MaxValue ? $"a number from {least}" : $"a number from {least} to {most}",
            text => int.TryParse(text, out var number) && number >= least && number <= most ? number : (int?)null),
    };

    /// <param name="parse">Returns null for a text that it does not understand.</param>
    public static Option<T?> Parsed<T>(string name, string value, string description, Func<string, T?> parse) => new(name)
    {
        HelpName = value, Description = description, Arity = ArgumentArity.ExactlyOne, CustomParser = result => Parse(result, value, parse),
    };

    public static T? Parse<T>(ArgumentResult result, string expected, Func<string, T?> parse)
    {
        var (text, value) = (result.Tokens[0].Value, parse(result.Tokens[0].Value));
        if (value == null)
            result.AddError($"{(result.Parent as OptionResult)?.Option.Name ?? "lirra"} takes {expected}, not \"{text}\".");
        return value;
    }

    /// <summary>Words behind a command.</summary>
    public static Argument<T> Words<T>(string name, string description, ArgumentArity arity) =>
        new(name) { Description = description, Arity = arity, Validators = { RefuseOptions } };

    /// <summary>The parser would take a misspelt option for a value.</summary>
    static void RefuseOptions(SymbolResult result)
    {
        if (result.Tokens.FirstOrDefault(token => token.Value.StartsWith("--", StringComparison.Ordinal)) is { } unknown)
            result.AddError(result is OptionResult option
                ? $"{option.Option.Name} needs a value." : $"There is no option {unknown.Value}.");
    }

    static (int, int)? ParsePair(string text, char separator) => text.Split(separator) is [var first, var second]
        && int.TryParse(first, out var one) && int.TryParse(second, out var other) && one > 0 && other > 0 ? (one, other) : null;

    public static TimeSpan GetShift(this ParseResult arguments) => arguments.GetValue(Shift) ?? TimeSpan.Zero;

    /// <summary>Says that a shifted server changes no player.</summary>
    public static void TellOfCopy(this LocalServer server, string folder)
    {
        if (server.WorksOnCopy)
            Console.WriteLine($"The clock shows {server.Clock.Now:d MMMM yyyy}. So this is a copy of the players in {folder}, and nothing "
                + "that happens to them is kept.");
    }

    public static GameWindow? OpenWindow(this ParseResult arguments)
    {
        var (width, height) = arguments.GetValue(Size) ?? (1280, 720);
        return GameWindow.Open(width, height);
    }

    /// <summary>What <see cref="Only"/> and <see cref="Part"/> leave of a list. Null when a name is unknown.</summary>
    public static T[]? Choose<T>(this ParseResult arguments, IReadOnlyCollection<T> all, Func<T, string> getName)
    {
        var names = arguments.GetValue(Only)?.Split(',');
        if (names?.Except(all.Select(getName)).Any() == true)
            return null;
        var (index, count) = arguments.GetValue(Part) ?? (1, 1);
        return [.. all.Where(item => names?.Contains(getName(item)) != false).Where((_, i) => i % count == index - 1)];
    }
}
