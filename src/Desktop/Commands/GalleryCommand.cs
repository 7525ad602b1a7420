/*
 * Collects the marked types by name and shows them in a window, or records the sound of one
 * without a window. Run checks the names, then calls Show again and again, each time with the name
 * that the last call returned, until it returns null. The window is shared by all of these calls,
 * while each gets a sandbox, session and world of its own. For pictures of the whole gallery, Run
 * instead goes through the chosen names and ignores what Show returns.
 */
using System.Diagnostics;
using System.Globalization;
using System.Reflection;
using Quenvar.Backend;
using Quenvar.Engine;
using Quenvar.Framework;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Lirra.Desktop;

/// <summary>"lirra gallery" shows classes with a <see cref="GalleryEntryAttribute"/>: one by name, or a list to choose from.</summary>
sealed class GalleryCommand(ParseResult arguments, GameWindow window, SortedDictionary<string, Type> entries)
{
    /// <summary>
    /// The first word is the entry; the others are passed to it by Open.
    /// </summary>
    static readonly Argument<string[]> entryArgument =
        Options.Words<string[]>("ENTRY", "Its name, and words that choose within it.", ArgumentArity.ZeroOrMore);

    static readonly Option<int?> framesOption = Options.Number("--frames", "Ends after so many frames and prints the speed.", least: 1);
    static readonly Option<string> shotOption =
        Options.Text("--shot", "FILE", "Leaves a picture; without an entry, one of each in a folder.");
    static readonly Option<string> wavOption =
        Options.Text("--wav", "FILE", "Records an entry without a window, a minute of it or --frames sixtieths of a second.");

    public static Command Command { get; } = new("gallery",
        "Shows one thing by itself, or a list to choose from. Escape leads back to the list, the arrow keys to the neighbours.")
    {
        entryArgument, Options.Quality, Options.Size, Options.Language, framesOption, shotOption, wavOption, Options.Only, Options.Part,
    };

    const string List = "";
    /// <summary>
    /// At sixty frames a second this is the minute that --wav promises.
    /// </summary>
    const int RecordedFrames = 3600;

    /// <summary>The minimum frames for settling: on a busy machine a single frame can take longer than the time for it.</summary>
    const int SettlingFrames = 3;

    /// <summary>
    /// The first is how long an entry must stay still before its picture, the second how long a
    /// picture may be waited for.
    /// </summary>
    static readonly TimeSpan settling = TimeSpan.FromSeconds(.6), timeout = TimeSpan.FromSeconds(180);

    public static int Run(ParseResult arguments)
    {
        var entries = Find();
        var current = arguments.GetValue(entryArgument)?.FirstOrDefault() ?? List;
        var wav = arguments.GetValue(wavOption);
        // The list itself can be shown but not recorded, so --wav needs the name of an entry.
        var isKnown = entries.ContainsKey(current) || current == List && wav == null;
        // A null from Choose leads to the same message and exit code as an unknown entry.
        if (!isKnown || arguments.Choose(entries.Keys, name => name) is not { } chosen)
        {
            Console.Error.WriteLine($"The gallery has no such entry. It has: {string.Join(", ", entries.Keys)}");
            return 2;
        }
        // Handled before the window is opened, so a recording needs none.
        if (wav != null)
        {
            SoundRecording.Save(wav, arguments.GetValue(framesOption) ?? RecordedFrames, world =>
            {
                Looks.ShowIn(world, arguments);
                // A recording always has an entry name by now, so there is a first word to drop; a
                // single word leaves an empty array.
                Open(world, entries[current], arguments.GetValue(entryArgument)![1..]);
            });
            return 0;
        }
        using var window = arguments.OpenWindow();
        if (window == null)
            return 1;

        window.IsInteractive = arguments.GetValue(shotOption) == null;
        var gallery = new GalleryCommand(arguments, window, entries);
        // Without an entry the shot names a folder, and each chosen entry becomes a file in it.
        // With an entry it is the file itself, and the loop ends after the picture unless a key
        // has chosen another entry.
        if (current == List && arguments.GetValue(shotOption) is { } folder)
            foreach (var name in chosen)
                gallery.Show(name, Path.Combine(folder, name + ".png"));
        else
            for (var next = current; next != null;)
                next = gallery.Show(next, arguments.GetValue(shotOption));
        return 0;
    }

    /// <summary>Shows an entry. Returns the one to show next, or null when the window was closed.</summary>
    string? Show(string name, string? shot)
    {
        // A separate data folder keeps settings and consents of the gallery from the player's own.
        using var sandbox = new Sandbox();
        // Disposed in reverse order at the end of each call, so the next entry starts without
        // anything that this one left in its world or session.
        using var session = sandbox.CreateSession();
        using var world = window.CreateWorld(session);
        // More frames would only take processor time from the other parts of a parallel run.
        if (shot != null && arguments.GetValue(framesOption) == null)
            world.TargetFrameRate = 60;
        GameWindow.Title = $"Lirra gallery {name}".TrimEnd();

        // Set by the handlers below and read in the frame callback, which then ends the run. It
        // stays null when the window is closed.
        string? next = null;
        using (world.Enter())
        {
            // Comes before the entry is built, so that it is created with the chosen looks.
            Looks.ShowIn(world, arguments);
            if (name == List)
            {
                var index = world.Create("Gallery").Add<GalleryIndex>();
                index.Show(entries.Keys);
                index.Chosen += chosen => next = chosen;
            }
            else
            {
                // The words belong to the entry named on the command line. A neighbour reached by
                // the arrow keys gets none.
                Open(world, entries[name], arguments.GetValue(entryArgument) is [var entry, .. var rest] && entry == name ? rest : []);
            }
        }
        world.Input.BackPressed += () => next = List;
        world.Input.KeyPressed += key => next = key is Key.Left or Key.Right ? Neighbour(name, key == Key.Right ? 1 : -1) : next;

        // For a picture one frame is enough as a minimum, because the readiness test decides;
        // otherwise the entry stays open without limit.
        var last = arguments.GetValue(framesOption) ?? (shot != null ? 1 : int.MaxValue);
        var frames = new List<long>();
        var (opened, finished, stillFrames) = (Stopwatch.GetTimestamp(), Stopwatch.GetTimestamp(), 0);
        // The callback returns true to go on and false to end.
        window.Run(world, () =>
        {
            frames.Add(Stopwatch.GetTimestamp());
            // One busy or incomplete frame sets the count back to zero, and the time in finished
            // moves along with it.
            stillFrames = world.IsComplete && window.IsComplete && !IsBusy(world) ? stillFrames + 1 : 0;
            if (stillFrames == 0)
                finished = frames[^1];
            // A picture is taken when everything is loaded and painted, and animations have ended.
            var isMade = stillFrames > SettlingFrames && Stopwatch.GetElapsedTime(finished) > settling;
            // Goes on while frames are missing, or while a wanted picture is neither ready nor
            // timed out. With --frames 100 and a shot, both the hundred frames and the stillness
            // are needed. Until then a chosen next entry ends the run early.
            if (frames.Count < last || shot != null && !isMade && Stopwatch.GetElapsedTime(opened) < timeout)
                return next == null;
            if (shot != null)
            {
                // Only a timeout can lead here with isMade false.
                Check.That(isMade, $"The gallery entry {name} never finishes.");
                Looks.SavePicture(world, shot);
            }
            return false;
        });
        if (shot != null)
            Console.WriteLine($"{name}, {Stopwatch.GetElapsedTime(opened).TotalSeconds:0.0} s");
        // Four timestamps leave Speed two, which is one interval; a single one would leave Max
        // nothing to compare.
        if (arguments.GetValue(framesOption) != null && frames.Count > 3)
            Console.WriteLine(Speed(frames));
        return next;
    }

    /// <summary>
    /// Entries that are no IGalleryChoice ignore the words; the others are called even when there
    /// are none.
    /// </summary>
    static void Open(World world, Type entry, string[] words) =>
        SafeInvoke.Invoke(() => (world.Create(entry.Name).Add(entry) as IGalleryChoice)?.Choose(words));

    /// <summary>
    /// Asked from the frame callback, so it enters the world itself. HasInstance is tested first,
    /// so that Instance is only used when there is one.
    /// </summary>
    static bool IsBusy(World world)
    {
        using var scope = world.Enter();
        return DialogManager.IsTransitionRunning || BackendService.HasInstance && BackendService.Instance.IsAsking;
    }

    /// <summary>The speed of the second half of the frames, because the first ones also load and compile.</summary>
    static string Speed(List<long> frames)
    {
        var half = frames.Skip(frames.Count / 2).ToArray();
        // Pairs each timestamp with the following one, so 60 timestamps give 59 intervals, which
        // is why the speed divides one less than the length.
        var slowest = half.Zip(half.Skip(1), Stopwatch.GetElapsedTime).Max();
        var speed = (half.Length - 1) / Stopwatch.GetElapsedTime(half[0], half[^1]).TotalSeconds;
        return string.Create(CultureInfo.InvariantCulture,
            $"{speed:0.0} fps, slowest frame {slowest.TotalMilliseconds:0} ms, {Environment.WorkingSet >> 20} MB");
    }

    /// <summary>
    /// Adding the count keeps the remainder from going negative: among five names, one step left of
    /// the first is (0 - 1 + 5) % 5 = 4, the last.
    /// </summary>
    string Neighbour(string name, int step)
    {
        var names = entries.Keys.ToList();
        return names[(names.IndexOf(name) + step + names.Count) % names.Count];
    }

    /// <summary>Finds the gallery entries of all projects.</summary>
    static SortedDictionary<string, Type> Find()
    {
        var marked = from type in OwnTypes.All
                     let mark = type.GetCustomAttribute<GalleryEntryAttribute>()
                     where mark != null
                     select KeyValuePair.Create(mark.Name, type);
        // Two entries with the same name make ToDictionary throw. The ordinal order is that of the
        // list and the arrow keys, and it makes names case-sensitive.
        return new(marked.ToDictionary(), StringComparer.Ordinal);
    }
}
