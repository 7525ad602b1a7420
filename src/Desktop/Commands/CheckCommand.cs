/*
 * Turns the authored content into a list of problem lines and an exit code, which is 0 only when
 * nothing was found. Run answers a card or sound request first and stops there. Otherwise it
 * collects the findings of ContentCheck together with the checks in more, the layouts in several
 * languages, the unread files and the missing texts. The order matters: FindUnreadFiles compares
 * the folder with AuthoredFile.Files, so it must come after the checks that read files. Problems
 * go to the error stream, the summary to standard output.
 */
using System.Globalization;
using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;
using System.Text.RegularExpressions;
using Quenvar.Engine;
using Quenvar.Forge;
using Quenvar.Json;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Data;
using Quenvar.Lirra.Data.Authoring;
using Quenvar.Lirra.Effects;
using Quenvar.Lirra.Fighters;
using Quenvar.Lirra.Figures;
using Quenvar.Lirra.Showcase;
using Quenvar.Localization;
using Quenvar.Media;
using Quenvar.Numerics;
using Quenvar.Paint;

namespace Quenvar.Lirra.Desktop;

/// <summary>"lirra check" checks the authored content, or prints one card or sound.</summary>
static class CheckCommand
{
    static readonly Option<string> cardOption = Options.Text("--card", "ID", "Prints a card instead.");
    static readonly Option<int?> levelOption = Options.Number("--level", "Of that card.", least: 1);
    static readonly Option<string> soundOption = Options.Text("--sound", "NAME", "Measures a sound instead.");
    static readonly Option<string> wavOption = Options.Text("--wav", "FILE", "Writes that sound out.");

    /// <summary>
    /// Static initialisers run from top to bottom, so the options must stay declared above this
    /// property; below it they would still be null when the command collects them.
    /// </summary>
    public static Command Command { get; } = new("check",
        "Names every reference of the content that leads nowhere, and every text without room. With --language only the texts of that one.")
    {
        Options.Language, cardOption, levelOption, soundOption, wavOption,
    };

    static readonly string content = ContentFiles.Folder, look = ContentFiles.PathOf("look");

    /// <summary>
    /// The full run builds the layouts in these three. Any other language, such as rtl, is built
    /// only when --language names it.
    /// </summary>
    static readonly string[] languages = ["en", "de", "long"];

    /// <summary>Checks of the features and other projects, on the complete game data.</summary>
    static readonly Func<GameData, IEnumerable<string>>[] more =
    [
        data => FighterMotion.Check(data, content),
        _ => ArenaBuilder.Findings(look, new EffectBook(look).Names),
        _ => new EffectBook(look).Missing,
        CardEffectType.Findings,
        BattleUI.StatusEffectIcon.Findings,
        Bosses.Findings,
        data => AssetCheck.Findings(data, new Painter(content), content),
        _ => Posters.PosterBook.In(Path.GetTempPath()).Findings(),
        data => Cinematics.CinematicCheck.Findings(
            content, new EffectBook(look).Names, data.BattleScenes.Select(arena => $"{arena.Scene}")),
        _ => MainMenu.MenuButton.Findings(content),
        _ => SoundCheck.Findings(Path.Combine(content, "sound")),
        _ => Films.FilmFiles.Findings(content),
        _ => Server.ServerCheck.Findings(content),
        Startup.RecordCheck.Findings,
        _ => AnimationCheck.Findings(Path.Combine(content, "ui")),
    ];

    /// <summary>
    /// A card wins over a sound, and both win over the check. The result is the exit code: 0 for
    /// success, 1 for an unknown name, a missing way to paint or any problem.
    /// </summary>
    public static int Run(ParseResult args)
    {
        // The level counts as 1 when it is left out, and the language falls back to the game's
        // default.
        if (args.GetValue(cardOption) is { } card)
            return Print(card, args.GetValue(levelOption) ?? 1, args.GetValue(Options.Language) ?? GameData.DefaultLanguageCode);
        if (args.GetValue(soundOption) is { } sound)
            return Measure(sound, args.GetValue(wavOption));
        // Only the check needs to paint, so this test stands after the two printing branches.
        if (!Display.CanPaint())
            return 1;

        // The spreads are evaluated in the order written, which lets the lazy FindUnreadFiles see
        // the files that the first two lines have read. The second Distinct merges a finding that
        // several languages share into one line; a finding that two different groups report stays
        // twice.
        var problems = args.GetValue(Options.Language) is { } language
            ? CheckLayouts(language)
            :
            [
                .. ContentCheck.Run(content, more).Distinct(),
                .. languages.SelectMany(language => AuthoredFile.Try(() => CheckLayouts(language))).Distinct(),
                .. FindUnreadFiles(), .. FindMissingTexts(),
            ];
        foreach (var problem in problems)
            Console.Error.WriteLine(problem);
        // Unknown members have been printed with the log.
        var count = problems.Count + AuthoredFile.Problems.Count;
        // AuthoredFile.Problems counts here too, so the number can be higher than that of the
        // lines printed by the loop, and a run with --language can fail through it as well.
        Console.WriteLine(count == 0 ? "All is in order." : $"{count} problems.");
        return count == 0 ? 0 : 1;
    }

    /// <summary>Names the authored files that no check has read, such as one with a misspelt name.</summary>
    static IEnumerable<string> FindUnreadFiles() =>
        from path in Directory.GetFiles(content, "*.json", SearchOption.AllDirectories)
        let name = AuthoredFile.NameOf(path)
        where !name.StartsWith("data/") && !AuthoredFile.Files.Contains(name)
        select $"{name}: nothing reads it";

    /// <summary>Names the text keys in the code that no text has, whole or as its beginning.</summary>
    static IEnumerable<string> FindMissingTexts()
    {
        // A key is what stands before the first comma of a line.
        string[] keys = [.. ShippedTexts.Read(content).ReadLines().Select(line => line.Split(',')[0])];
        // The part before the first slash, with the slash: "shop/title" gives "shop/". It tells
        // text keys from the many other strings in the code.
        var areas = keys.Select(key => key.Split('/')[0] + '/').ToHashSet();
        // A literal without a slash gives IndexOf -1, hence an empty slice, which is no area
        // because each area ends in a slash. The comparison accepts beginnings, so that code may
        // put keys together: "shop/item_" passes when "shop/item_3" exists, while "shop/items"
        // does not pass through that key.
        return from assembly in OwnTypes.All.Select(type => type.Assembly).Distinct()
               from literal in LiteralsOf(assembly)
               where areas.Contains(literal[..(literal.IndexOf('/') + 1)])
                   && !keys.Any(key => key.StartsWith(literal, StringComparison.Ordinal))
               select $"text/*.csv lack {literal}, a key in {assembly.GetName().Name}";
    }

    /// <summary>
    /// Reads the string literals from the assembly's metadata instead of running or parsing code.
    /// As an iterator it opens the file at the first step and closes it when the enumeration ends.
    /// </summary>
    static IEnumerable<string> LiteralsOf(Assembly assembly)
    {
        // The reader owns the stream and closes it when disposed.
        using var file = new PEReader(File.OpenRead(assembly.Location));
        var metadata = file.GetMetadataReader();
        // Handles are offsets into the heap of user strings, whose offset 0 holds the empty entry;
        // the walk therefore begins at 1 and ends at the nil handle.
        for (var handle = MetadataTokens.UserStringHandle(1); !handle.IsNil; handle = metadata.GetNextHandle(handle))
            yield return metadata.GetUserString(handle);
    }

    /// <summary>Builds every layout in a real or made-up language.</summary>
    static IReadOnlyList<string> CheckLayouts(string language)
    {
        // Loads all assemblies: layouts name classes of projects that have not been used yet.
        _ = OwnTypes.All.Count();
        // Disposal runs backwards: the world goes first, then its session, then the sandbox
        // beneath both.
        using var sandbox = new Sandbox();
        using var session = sandbox.CreateSession();
        using var world = new World(session);
        world.Screen.Painter = new Painter(content);
        // Known names get an empty bitmap, which spares the rendering; an unknown name still gives
        // null.
        world.RenderedPictures = path => NamedPictures.Instance.Has(path) ? BitmapPicture.Empty : null;
        using (world.Enter())
        {
            var texts = LocalizationManager.Instance;
            // An unknown language comes back as a finding, so it is counted like any problem and
            // leads to exit code 1.
            if (!texts.Try(language))
                return [$"There is no language {language}. There are: {string.Join(", ", texts.SupportedLanguages.Keys)}, long, rtl"];
            texts.ShowIn(world);
            // Widgets fill themselves from the player and the game data as soon as they are built.
            GalleryPlayer.SignIn();
        }
        return LayoutCheck.Run(world);
    }

    static int Measure(string name, string? file)
    {
        using var bank = new SoundBank(Path.Combine(content, "sound"), Path.Combine(new Session().CacheFolder, "Sounds"));
        if (!bank.Has(name))
        {
            Console.Error.WriteLine($"There is no sound {name}. There are: {string.Join(", ", bank.Effects.Concat(bank.Pieces))}");
            return 1;
        }
        // Result blocks until the sound is made. The bank gives either a file, which is read back
        // here, or the samples themselves; from here on both are SoundData.
        var made = bank.Get(name).Result;
        var sound = made is SoundFile music ? WaveFile.Read(music.Path)! : (SoundData)made;
        Console.WriteLine($"{name}, {bank.Describe(name)}\n{SoundCheck.Describe(sound)}");
        if (file != null)
            FileWrapper.Save(Path.GetFullPath(file), output => WaveFile.Write(output, sound));
        return 0;
    }

    static int Print(string id, int level, string language)
    {
        // The game data is built in memory from the authored content, so the card is printed as it
        // is written now.
        var document = new GameDataDocument(AuthoredContent.Read(content), DateTime.UtcNow);
        var data = JsonText.Read<GameData>(document.Build(DateTime.UtcNow))!;
        if (data.GetGameDataCardById(id) is not { } card)
        {
            Console.Error.WriteLine($"There is no card {id}.");
            return 1;
        }
        var texts = document.TextsIn(language);
        var description = DescriptionProcessor.GetCardDescriptionAtLevel(
            card, level, texts[card.LocalizationDesc], CultureInfo.GetCultureInfo(language));
        Console.WriteLine($"{texts[card.LocalizationName]} ({card.ID}), level {level}");
        Console.WriteLine($"{card.Rarity.Value} {card.CardType?.Value} for {card.WeaponType?.Value}, "
            + $"{card.StaminaCost} stamina, {data.GetAnimationState(card)}");
        // Colour tags mean nothing on a console: "<color=#fff>12</color> damage" becomes "12
        // damage". Other tags stay.
        Console.WriteLine(Regex.Replace(description, "</?color[^>]*>", ""));
        // Lists the parameters by reflection and leaves out zeros. Each public property of the
        // parameters has to be an FP, since the cast throws on another type.
        if (new PlayerBattleCard(data, id, level).Params is { } parameters)
            Console.WriteLine(string.Join(", ", from parameter in parameters.GetType().GetProperties()
                                                let value = (FP)parameter.GetValue(parameters)!
                                                where value.Raw != 0
                                                select $"{parameter.Name} {value}"));
        // Nothing is printed when there is no row for this level or it requires no copies.
        if (data.GetCardLevelByLevelAndRarity(card.Rarity, level) is { CardRequired: > 0 } next)
            Console.WriteLine($"Next level: {next.CardRequired} copies, {next.SoftCurrencyRequired} gold");
        return 0;
    }
}
