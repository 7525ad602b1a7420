/*
 * Fills the screen with a grid of captioned pictures from a running fight. Choose picks a sheet by
 * its first word and starts it as a routine within Run, which reports the end to the world. A
 * sheet sets the grid first, then sets up a fight, brings it to the wanted moment and calls Take.
 * The grid, the count of pictures taken and the one battle loop are shared by these steps, so they
 * must run one after another.
 */
namespace Quenvar.Lirra.Showcase;

/// <summary>
/// A contact sheet of pictures from a real fight. Words: "auras", "supports", "moves", "executions" with ls, ss or gw, "bosses", or
/// "arenas" for each arena turned as far as it may be.
/// </summary>
[GalleryEntry("fx-sheet")]
sealed class SheetGallery : Component, IGalleryChoice
{
    const int PixelsAcross = 1600;
    const float CaptionHeight = 30, FastForward = 4;

    /// <summary>
    /// Completed once, by Run, when the sheet is done; the world is told to expect it before the
    /// routine starts.
    /// </summary>
    readonly TaskCompletionSource finished = new();
    Vector2 cell;
    /// <summary>
    /// The number taken is also the next free cell, counted row by row from the upper left.
    /// </summary>
    int columns, taken;

    static BattleLoop Loop => BattleLoop.Instance;
    static FighterStudio Studio => FighterStudio.Instance;

    public void Choose(IReadOnlyList<string> words)
    {
        GalleryPlayer.SignIn();
        SoundLibrary.Instance.Open();
        Object.Add<Canvas>();
        World.Expect(finished.Task);
        // Without a known first word the auras are shown. Executions use ls when no weapon is
        // named and refuse an unknown one.
        StartRoutine(Run(words.ElementAtOrDefault(0) switch
        {
            "supports" => Supports(),
            "moves" => Attacks(),
            "executions" => Executions(WeaponType.FromShortenString(words.ElementAtOrDefault(1) ?? "ls")
                ?? throw new ArgumentException("The weapons are ls, ss and gw.")),
            "bosses" => AllBosses(),
            "arenas" => Arenas(),
            _ => Auras(),
        }));
    }

    /// <summary>
    /// The finally block also runs if the routine is disposed early, so the task does not stay open
    /// then.
    /// </summary>
    IEnumerator Run(IEnumerator sheet)
    {
        try
        {
            yield return sheet;
        }
        finally
        {
            finished.SetResult();
        }
    }

    IEnumerator Auras()
    {
        // Each entry is one picture: every aura that has a status by itself, then the parry, then
        // three at once to see them together.
        string[][] shown =
        [
            .. Studio.Effects.FX.Auras.Where(aura => aura.Value.Statuses.Length > 0).Select(aura => new[] { aura.Key }),
            ["parry"], ["stun", "attack", "defense"],
        ];
        SetGrid(9, 3);
        yield return SetUp(WeaponType.LongSword);
        foreach (var names in shown)
        {
            // What the picture before has left on the fighter and in the arena is removed, or it
            // would show in this one too.
            Loop.Mine.FX.Auras.HideAll();
            Loop.Arena.Effects.Clear();
            PlayAlone("Idle");
            Array.ForEach(names, name => Loop.Mine.FX.Auras.Show(name));
            // Set anew for each picture, because Take puts the clock back to normal speed.
            Clock.Scale = FastForward;
            yield return Wait.Seconds(names[0].StartsWith("barrier ", StringComparison.Ordinal) ? .25 : .75);
            yield return Take(names.Length > 1 ? "together" : names[0]);
        }
    }

    /// <summary>
    /// Where the weapon freeze has two values, the picture is taken at half the second one, so 900
    /// gives 450. Otherwise it is taken 180 milliseconds after the move activates.
    /// </summary>
    IEnumerator Supports() =>
        Moves(5, 3, move => move.Activate != null, move => move.WeaponFreeze is [_, var end] ? end / 2 : move.Activate!.Value + 180);

    /// <summary>
    /// Only moves that hit and have effects for their state are shown, 60 milliseconds before the
    /// first hit.
    /// </summary>
    IEnumerator Attacks() =>
        Moves(5, 3, move => move.Hits.Length > 0 && Studio.Effects.FX.States.ContainsKey($"{move.State}"), move => move.Hits[0] - 60);

    /// <param name="moment">Milliseconds into a move at which its picture is taken.</param>
    IEnumerator Moves(int across, int down, Func<Move, bool> isShown, Func<Move, int> moment)
    {
        SetGrid(across, down);
        // The list is cut to the number of cells before it is grouped, so the grid cannot
        // overflow. Grouping then needs only one setup for each weapon class.
        foreach (var moves in Studio.Moves.Where(isShown).Take(across * down).GroupBy(move => move.WeaponClass))
        {
            yield return SetUp(WeaponType.FromString(moves.Key)!);
            foreach (var move in moves)
            {
                Loop.Mine.FX.Auras.HideAll();
                Loop.Arena.Effects.Clear();
                PlayAlone($"{move.State}");
                Loop.Mine.FX.LoadFX(move);
                // The animator counts in seconds, the moment in milliseconds.
                yield return Wait.Until(() => Loop.Mine.Avatar.Animator!.Time * 1000 >= moment(move));
                yield return Take($"{move.State}");
            }
        }
    }

    IEnumerator Executions(WeaponType weapon)
    {
        SetGrid(5, 4);
        yield return SetUp(weapon);
        var animator = Loop.Mine.Avatar.Animator!;
        foreach (var execution in GameData.Current.Executions.Where(execution => execution.WeaponType == weapon))
        {
            var clip = Studio.Motion.Find(animator.Weapon.Name, execution.AnimationName + "_Win")!;
            // The clip must have at least one hit cue, since the moments below are counted from
            // the first and the last.
            float[] hits = [.. clip.Cues.Where(cue => cue.Name == "hit").Select(cue => cue.Time)];
            // The execution plays alongside while this routine waits for its moments.
            var playing = StartRoutine(new BattleFinale(Loop).PlayExecution(Loop.Mine, execution));
            // Five moments fill one row. They are sorted because with a single hit at 1.0 the list
            // would run .8, 1.08, .8, 1.12, and the waits need rising times.
            foreach (var moment in new[] { hits[0] - .2f, hits[0] + .08f, hits[^1] - .2f, hits[^1] + .12f, clip.Length - .3f }.Order())
            {
                yield return Wait.Until(() => animator.Time >= moment);
                yield return Take($"{execution.AnimationName} {moment:0.0} s");
            }
            // The execution must end before the next one starts on the same fighter.
            yield return playing;
        }
    }

    IEnumerator AllBosses()
    {
        SetGrid(6, 3);
        DialogFrame.Open();
        foreach (var (column, boss) in GameData.Current.BossDataArray.Index())
        {
            yield return SetUp(WeaponType.LongSword, boss: Bosses.Find(boss.Skeleton));
            var introduction = StartRoutine(new BattleIntroductionController(Loop).PlayBoss());
            yield return Wait.Seconds(2.7);
            // Each boss has a column, with introduction, fight and emote below one another. With
            // six columns, boss 2 gets cells 2, 8 and 14, so the count is set by hand before each
            // picture.
            taken = column;
            yield return Take(boss.Skeleton);
            yield return introduction;
            yield return Wait.Seconds(1.4);
            taken = columns + column;
            yield return Take("fight");
            var emote = StartRoutine(new BattleFinale(Loop).PlayEmote(Loop.Enemy, GameData.Current.Emotes[0]));
            yield return Wait.Seconds(1.6);
            taken = 2 * columns + column;
            yield return Take("emote");
            emote.Stop();
        }
    }

    IEnumerator Arenas()
    {
        SetGrid(4, 5);
        foreach (var name in Studio.Arenas.Names)
        {
            yield return SetUp(WeaponType.LongSword, name);
            // The lowest angle of the first range and the highest of the last. Two pictures for
            // each arena put two arenas in a row of four.
            foreach (var angle in new[] { Loop.Arena.Angles[0].Min, Loop.Arena.Angles[^1].Max })
            {
                Loop.Arena.Turn((float)angle);
                yield return Wait.Seconds(.4);
                yield return Take($"{name} {(int)angle}");
            }
        }
    }

    /// <summary>The window does not draw the fight itself, only the pictures that are taken of it.</summary>
    IEnumerator SetUp(WeaponType weapon, string? arena = null, AvatarOverride? boss = null)
    {
        // Callers must yield this routine to its end before they touch the fighters in the loop.
        var ready = ExecutionGallery.SetUp(weapon, arena, boss);
        World.Stage = null;
        yield return ready;
        yield return null;
    }

    /// <summary>Plays a clip without the opponent in the picture.</summary>
    void PlayAlone(string clip)
    {
        Loop.Enemy.Visible = false;
        Loop.Mine.Perform(clip, 0);
        // A wide cell places the aim further ahead than a tall one, so SetGrid must have run
        // before.
        CameraShot shot = [new() { Distance = 5.4f, Height = 1.15f, Ahead = cell.X > cell.Y ? .5f : .2f, Pitch = -5 }];
        Loop.Camera.SetPositionProvider(new ShotCamera(Loop.Mine, [.. shot, .. shot], () => 1), 0);
    }

    /// <summary>
    /// Takes a place measured downwards from the upper left. The layout's vertical axis points up,
    /// so the sign is turned: 300 down becomes -300.
    /// </summary>
    static RectShape FromTopLeft(Vector2 place, Vector2 size) => new()
    {
        AnchorMin = Vector2.UnitY, AnchorMax = Vector2.UnitY, Pivot = Vector2.UnitY, Position = place with { Y = -place.Y },
        SizeDelta = size, FitWidth = false, FitHeight = false,
    };

    void SetGrid(int across, int down) => (columns, cell) = (across, World.Screen.Size / new Vector2(across, down));

    /// <summary>Time stands still while the picture is taken, however long that is.</summary>
    IEnumerator Take(string caption)
    {
        var place = Object.Create(caption);
        var image = place.Add<Image>();
        // With five columns, picture 7 goes to column 2 of row 1, both counted from 0.
        place.Rect.Shape = FromTopLeft(new Vector2(taken % columns, taken / columns) * cell, cell);
        taken++;
        var label = place.Create("Caption").Add<Label>();
        (label.Text, label.Style, label.FontSize) = (caption, "body", 20);
        label.Rect.Shape = FromTopLeft(new(8, cell.Y - CaptionHeight), new(cell.X, CaptionHeight));

        Clock.Scale = 0;
        // Scales the cell so that the whole sheet is 1600 pixels across whatever the screen's
        // size. On a screen 1920 wide, a ninth of the width becomes 177 pixels, the fraction
        // dropped.
        var pixels = cell * PixelsAcross / World.Screen.Size.X;
        // The photo comes back through the callback, and the picture it sets is what the wait
        // below looks for.
        World.Photos.Enqueue(new(Loop.Arena.Stage, (int)pixels.X, (int)pixels.Y, photo => image.Picture = new BitmapPicture(photo))
        {
            IsAsSeen = true,
        });
        yield return Wait.Until(() => image.Picture != null);
        yield return null;
        Clock.Scale = 1;
    }
}
