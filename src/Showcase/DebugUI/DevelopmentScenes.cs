/*
 * Three benches for trying things by hand: a weapon viewer, an arena that reloads on a click, and
 * a performance test. The viewer and the performance test each have a small gallery component that
 * adds a canvas, builds the layout and hands over to a second component, whose entry method must
 * run before its controls do anything. The reload bench instead defines a scene and loads it, and
 * a component inside that scene asks for the next load. World.Stage, World.Quality and Clock.Scale
 * belong to the world and the clock, so what a control sets there reaches beyond its own
 * component.
 */
namespace Quenvar.Lirra.Showcase;

/// <summary>Puts each weapon of the game into a fighter's hands.</summary>
[GalleryEntry("weapon-viewer")]
sealed class WeaponViewerGallery : Component
{
    protected override void OnWake()
    {
        GalleryPlayer.SignIn();
        Object.Add<Canvas>();
        World.Layouts.Build<SceneController>(Object).Show(GameData.Current);
    }
}

/// <summary>The weapon viewer: a toggle for each weapon type, a button for the next one, and a slider for the speed.</summary>
sealed class SceneController : Component
{
    [Element] ToggleGroup toggleGroup = null!;
    [Element] Button nextButton = null!;
    [Element] Slider timeScale = null!;
    [Element] Label weaponText = null!;
    Avatar avatar = null!;
    /// <summary>
    /// Weapons first, then skins, in the order in which the data lists them; filtering by type
    /// keeps that order.
    /// </summary>
    GameDataEquipmentWeapon[] allWeapons = [];
    /// <summary>
    /// Counts clicks on the next button and is brought into range only in ShowWeapon. It is shared
    /// by all weapon types, so a change of type keeps the position where it can.
    /// </summary>
    int indexWeapon;

    public void Show(GameData data)
    {
        allWeapons = [.. data.EquipmentWeapons, .. data.EquipmentSkinWeapons];
        var stage = World.Stage = FigureStudio.Stage();
        (stage.Camera.Position, stage.Camera.Target, stage.Camera.FieldOfView) = (new(0, 1.3f, 5.6f), new(0, 1.05f, 0), 30);
        avatar = World.Create("Character").Add<Avatar>();
        // Hooked up before the first ShowWeapon, so that the first outfit is also followed by the
        // guard pose.
        avatar.Placement.LocalEuler = new(0, -30, 0);
        // In guard the whole weapon shows.
        avatar.Dressed += () => avatar.Play("Idle");
        foreach (var toggle in toggleGroup.All)
            toggle.Clicked += ShowWeapon;
        nextButton.Clicked += () =>
        {
            indexWeapon++;
            ShowWeapon();
        };
        timeScale.Changed += scale => Clock.Scale = scale;
        ShowWeapon();
    }

    void ShowWeapon()
    {
        // With no toggle chosen the name is null and falls to the last case, the same as for any
        // other toggle: sword and shield.
        var type = toggleGroup.Current?.Name switch
        {
            "Toggle0" => WeaponType.GreatWeapon,
            "Toggle1" => WeaponType.LongSword,
            _ => WeaponType.SwordAndShield,
        };
        var weapons = Array.FindAll(allWeapons, weapon => weapon.WeaponType == type);
        // Leaving here keeps the weapon and text shown before, and avoids a remainder by zero
        // below.
        if (weapons.Length == 0)
            return;
        // The wrapped index is stored back. With index 7 and five weapons of the type it becomes
        // 2, and the text reads "3 of 5".
        var shown = weapons[indexWeapon %= weapons.Length];
        weaponText.Text = $"{indexWeapon + 1} of {weapons.Length}: {shown.LocalizationName.Get()} ({shown.ID})";
        avatar.Wear(AvatarLook.Create(GameData.Current, CurrentPlayer.Profile, Gender.Male, [shown], FighterStudio.Instance.Wardrobe));
    }
}

/// <summary>An arena that is built anew at each click, to see how it arrives.</summary>
[GalleryEntry("reload-on-click")]
sealed class ReloadOnClickGallery : Component
{
    const string SceneName = "Reloaded";

    protected override void OnWake()
    {
        // The scene's builder runs again at each load, so it captures the world itself and does
        // not reach for it through this component.
        var world = World;
        world.DefineScene(SceneName, () =>
        {
            var root = world.Create(SceneName);
            // No words are given, so the arena gallery makes its own choice.
            root.Add<ArenaGallery>().Choose([]);
            root.Add<ReloadOnClick>();
        });
        world.LoadScene(SceneName);
    }
}

/// <summary>Loads the active scene again when the pointer goes down.</summary>
sealed class ReloadOnClick : Component
{
    protected override void OnFrame()
    {
        if (World.Input.WasPressed)
            World.LoadScene(World.ActiveScene.Name);
    }
}

/// <summary>An arena with switches for everything that costs time, and the frames in a second.</summary>
[GalleryEntry("performance")]
sealed class PerformanceGallery : Component
{
    protected override void OnWake()
    {
        Object.Add<Canvas>();
        World.Layouts.Build<PerformanceTesting>(Object).Begin();
    }
}

/// <summary>The bench's switches: quality, frame rate, ground material, post-processing, character and each kind of scenery.</summary>
sealed class PerformanceTesting : Component
{
    [Element] ToggleGroup qualityToggles = null!;
    [Element] Slider frameRateSlider = null!;
    [Element] Label frameRateText = null!;
    [Element] Toggle skyToggle = null!;
    [Element] Toggle propsToggle = null!;
    [Element] Toggle materialToggle = null!;
    [Element] Toggle bloomToggle = null!;
    [Element] Toggle characterToggle = null!;
    /// <summary>
    /// The low-quality fighter comes first and the high-quality one second; the character toggle
    /// relies on this order.
    /// </summary>
    FighterModel[] characters = [];

    public void Begin()
    {
        var (studio, stage) = (FighterStudio.Instance, World.Stage = new Stage());
        World.Quality = QualityLevel.High;
        var arena = studio.Arenas.Build("Zarodezer", Quality.Low);
        stage.SetUp(arena);
        (stage.Camera.Position, stage.Camera.Target, stage.Camera.FieldOfView) = (new(0, 1.35f, 7.4f), new(0, 1.55f, 0), 40);
        // Both fighters are built and placed at once, so the toggle only swaps which one is
        // visible and no loading disturbs the measurement.
        characters = [studio.Fighter("sword", Quality.Low), studio.Fighter("sword", Quality.High)];
        foreach (var character in characters)
        {
            character.Animator.Play("Idle");
            stage.Models.Add(character.Model);
        }

        // The text on a toggle must be the name of a QualityLevel, or Enum.Parse throws at the
        // click. A translated or reworded label would break this.
        foreach (var toggle in qualityToggles.All)
            toggle.Clicked += () => World.Quality = Enum.Parse<QualityLevel>(toggle.Text);
        frameRateSlider.Changed += LimitFrameRate;
        // Applied once by hand, because the handler above runs only when the slider moves.
        LimitFrameRate(frameRateSlider.Value);
        Bind(skyToggle, isOn => ShowModels(stage, ModelRole.Sky, isOn));
        Bind(propsToggle, isOn => ShowModels(stage, ModelRole.Prop, isOn));
        // The arena must have a floor model; without one, Find returns null and this throws.
        Bind(materialToggle, isHigh => stage.Models.Find(model => model.Role == ModelRole.Floor)!.Wet = isHigh ? .6f : 0);
        Bind(bloomToggle, isOn => stage.HasPostProcessing = isOn);
        Bind(characterToggle, isNew => (characters[0].Model.Visible, characters[1].Model.Visible) = (!isNew, isNew));
    }

    /// <summary>
    /// Applies the toggle's present state as well as its later changes, so that the stage agrees
    /// with the switches from the start.
    /// </summary>
    static void Bind(Toggle toggle, Action<bool> apply)
    {
        toggle.Changed += apply;
        apply(toggle.IsOn);
    }

    static void ShowModels(Stage stage, ModelRole role, bool isVisible)
    {
        foreach (var model in stage.Models.Where(model => model.Role == role))
            model.Visible = isVisible;
    }

    /// <summary>
    /// The assignment inside the text sets the limit and yields the number shown: a share of 0
    /// gives 30 frames, .5 gives 45 and 1 gives 60. The cast drops any fraction.
    /// </summary>
    void LimitFrameRate(float share) => frameRateText.Text = $"At most {World.TargetFrameRate = (int)(30 + share * 30)} frames";

    protected override void OnFrame()
    {
        // Only the visible fighter is animated, so the hidden one adds no animation cost here and
        // goes on from its old pose when it is shown again.
        foreach (var character in characters.Where(character => character.Model.Visible))
            character.Animator.Update(Clock.Delta);
    }
}
