/*
 * A bench for one fighter and his effects, driven by three rows of buttons. Choose builds the
 * arena, the avatar and his effects, then the buttons, and last runs the actions named by the
 * words. The buttons and the words share one dictionary of actions. Some actions act at once,
 * while others only flip a switch that OnFrame reads, such as the numbers, the eyelids and the
 * circling light. Choose must run before the first frame, since it creates what OnFrame advances.
 */
namespace Quenvar.Lirra.Showcase;

/// <summary>
/// One fighter in an arena, with buttons for moves, effects and views; drag to turn the camera. Words: buttons to press at the
/// start, such as "numbers", "silhouette", "projector" or "eyelids".
/// </summary>
[GalleryEntry("fx-rig")]
sealed class RigGallery : Component, IGalleryChoice
{
    /// <summary>A move's button waits until the move before is so far through.</summary>
    const float ReadyAt = .8f;
    /// <summary>
    /// The projector's speed is in radians a second, so a full circle takes about 7.9 seconds; the
    /// interval between numbers is in seconds.
    /// </summary>
    const float ProjectorSpeed = .8f, NumberEvery = .7f;

    /// <summary>
    /// Full clip names. A button shows only the part before the first underscore, so the last is
    /// pressed as "GetHit".
    /// </summary>
    static readonly string[] moves = ["Healing", "Flurry", "AllIn", "Sharpen", "Focus", "ChargeUpStrike", "GetHit_Heavy_Middle"];

    static readonly FXTarget[] targets =
        [FXTarget.Head, FXTarget.Chest, FXTarget.HandL, FXTarget.HandR, FXTarget.LegL, FXTarget.LegR, FXTarget.Root];

    /// <summary>
    /// Keyed by the text on the button. Names must differ across all three rows, since a later one
    /// replaces an earlier one here.
    /// </summary>
    readonly Dictionary<string, Action> actions = [];
    FightStage arena = null!;
    Avatar avatar = null!;
    FXController fx = null!;
    bool showsNumbers, showsEyelids;
    double nextNumbers;

    static FighterStudio Studio => FighterStudio.Instance;
    Stage Stage => arena.Stage;

    public void Choose(IReadOnlyList<string> words)
    {
        GalleryPlayer.SignIn();
        arena = new(Studio.Arenas.Build("Zarodezer", Studio.Quality), Studio.Effects, World.Quality);
        World.Stage = Stage;
        (Stage.Camera.Position, Stage.Camera.Target, Stage.Camera.FieldOfView) = (new(0, 1.5f, 6.4f), new(0, 1.2f, 0), 34);
        avatar = World.Create("Avatar").Add<Avatar>();
        avatar.Play(AnimationState.Idle);
        avatar.Wear(FighterCast.Find("sword"));
        // Uses the effects and dust of the arena, so the arena has to be built first.
        fx = new(avatar, arena.Effects, arena.Dust);
        Stage.Effects.Add(new AvatarShadow(avatar));
        Object.Add<CameraMovement>();

        Object.Add<Canvas>();
        AddButtons(0, moves.Select(move => (move.Split('_')[0], (Action)(() => Play(move)))));
        AddButtons(1, targets.Select(target => ($"{target}", (Action)(() => arena.Effects.Burst("star burst", fx.Locate(target))))));
        AddButtons(2,
        [
            ("numbers", () => showsNumbers = !showsNumbers), ("vortex", () => ToggleAura("banner")),
            ("ghosts", () => ToggleAura("smoulder")), ("barrier", () => ToggleAura("barrier")), ("silhouette", ToggleSilhouette),
            ("projector", ToggleProjector), ("eyelids", () => showsEyelids = !showsEyelids),
        ]);
        // Runs after all buttons are made, because they fill the dictionary. A word that is no
        // button's name throws.
        foreach (var word in words)
            actions[word]();
    }

    protected override void OnFrame()
    {
        fx.Advance(Clock.Delta);
        arena.Advance(Clock.Delta);
        // Swings between .42 and .78 around .6.
        if (showsEyelids)
            Stage.Eyelids = .6f + .18f * MathF.Sin(2 * (float)Clock.Time);
        // The focus doubles as the projector's switch: null means off.
        if (Stage.ShadowFocus != null)
        {
            // The light that casts the shadow circles the fighter and keeps looking at him.
            var (sin, cos) = MathF.SinCos((float)Clock.Time * ProjectorSpeed);
            (Stage.ShadowFocus, Stage.Light) = (fx.Locate(FXTarget.Chest), Stage.Light with { KeyDir = new(sin, .8f, cos) });
        }
        if (!showsNumbers || Clock.Time < nextNumbers)
            return;
        // The next time is counted from now and not from the last due time, so a slow frame is not
        // followed by a burst of numbers.
        nextNumbers = Clock.Time + NumberEvery;
        // Styles stand .7 apart, with value 4 in the middle. Below Break each shows its own
        // number, so value 1 shows 49; from Break on the number is 0.
        foreach (var style in Enum.GetValues<NumberStyle>())
            arena.Effects.Number(style < NumberStyle.Break ? 12 + 37 * (int)style : 0, style, new(.7f * ((int)style - 4), 2.3f, 0));
    }

    void Play(string clip)
    {
        // A looping clip may be interrupted at any time, a single one only after 80 percent. Until
        // there is an animator, nothing plays.
        if (avatar.Animator is not { } animator || animator is { IsLooping: false, NormalizedTime: < ReadyAt })
            return;
        avatar.Play(clip);
        fx.LoadFX(FighterMotion.FindMove(Studio.Moves, animator.Weapon.Name, clip));
    }

    void ToggleAura(string name)
    {
        if (fx.Auras.Shown.Contains(name))
            fx.Auras.Hide(name);
        else
            fx.Auras.Show(name);
    }

    /// <summary>
    /// Null means no silhouette, so the colour itself serves as the switch.
    /// </summary>
    void ToggleSilhouette() => Stage.Silhouette = Stage.Silhouette == null ? new(.04f, .02f, .06f) : null;

    void ToggleProjector()
    {
        // The vector only makes the focus non-null; OnFrame replaces it with the fighter's chest.
        Stage.ShadowFocus = Stage.ShadowFocus == null ? Vector3.UnitY : null;
        arena.LightFrom(null);
    }

    /// <param name="row">Counted from the lower edge.</param>
    void AddButtons(int row, IEnumerable<(string Name, Action Action)> buttons)
    {
        // Column 3 is the middle of a row of seven. Column 0 lies 804 to its left, and row 1
        // starts 78 above the lower edge.
        foreach (var (column, (name, action)) in buttons.Index())
        {
            var button = Object.Create(name).Add<Button>();
            (button.Style, button.Text, actions[name]) = ("secondarySmall", name, action);
            button.Rect.Shape = new()
            {
                AnchorMin = new(.5f, 0), AnchorMax = new(.5f, 0), Pivot = new(.5f, 0), Position = new(268 * (column - 3), 16 + 62 * row),
                SizeDelta = new(260, 54), FitWidth = false, FitHeight = false,
            };
            button.Clicked += action;
        }
    }
}
