using Quenvar.Lirra.Arenas;
using Quenvar.Lirra.Effects;
using Quenvar.Lirra.Fighters;
using Quenvar.Lirra.SettingsManagement;

namespace Quenvar.Lirra.MainMenu;

/// <summary>The 3D scene behind the main menu: the arena of the player's background, and the avatar.</summary>
public sealed class MenuStage : Component
{
    /// <summary>How far the camera follows the pointer, in metres, and its lag in seconds.</summary>
    const float Parallax = .16f, ParallaxTime = .5f;

    static readonly Vector3 eye = new(0, 1.2f, 5.8f), target = new(0, .95f, 0);

    /// <summary>Where models stand beside the fighter.</summary>
    static readonly Vector3[] mounts = [new(-1.05f, 0, .1f), new(.95f, 0, -.3f)];

    readonly List<Model> mounted = [];
    Stage stage = new() { HasVignette = true };
    FightStage? arena;
    LiveEffect? backgroundEffect;
    Task<FightStage>? building;
    string shownScene = "";
    float lean;

    public Avatar Avatar { get; private set; } = null!;

    /// <summary>Puts a model on a mount. It stays when the background changes.</summary>
    public void AddTargetModel(Model model, int mountIndex)
    {
        if (!Check.That(mountIndex >= 0 && mountIndex < mounts.Length, $"Mount [Mount_{mountIndex}] target not found"))
            return;
        model.Place *= Matrix4x4.CreateTranslation(mounts[mountIndex]);
        mounted.Add(model);
        stage.Models.Add(model);
    }

    protected override void OnWake()
    {
        stage.Background = World.Screen.Painter.FindColor("soot800") ?? default;
        var fighter = Object.Create("Avatar");
        fighter.Placement.LocalEuler = new(0, -32, 0);
        Avatar = fighter.Add<Avatar>();
        Avatar.IsCloseUp = true;
        Avatar.Face.StartIdle();
        Avatar.Dressed += CastShadow;
        fighter.Add<PlayerAvatar>();
        Follow(ShowArena, CurrentPlayer.Data.CosmeticDataChanged);
        Show(stage);
        ShowArena();
    }

    protected override void OnEnable() => World.Stage = stage;

    protected override void OnDisable()
    {
        if (World.Stage == stage)
            World.Stage = null;
    }

    /// <summary>The arena is kept for the next visit, without what this one has added.</summary>
    protected override void OnDestroy()
    {
        backgroundEffect?.End();
        stage.Models.RemoveAll(mounted.Contains);
    }

    protected override void OnFrame()
    {
        TakeArena();
        arena?.Advance(Clock.Delta);
        // The pointer has no position until it has moved.
        var wanted = World.Input.Position == default ? 0 : World.Input.Position.X / World.Screen.Size.X * 2 - 1;
        lean = float.Lerp(lean, wanted, Math.Min(1, Clock.UnscaledDelta / ParallaxTime));
        stage.Camera.Position = eye + new Vector3(lean * Parallax, 0, 0);
    }

    void TakeArena()
    {
        if (building is not { IsCompleted: true } built)
            return;
        building = null;
        if (!built.IsCompletedSuccessfully)
        {
            EngineLog.Exception(built.Exception!.GetBaseException());
            return;
        }
        arena = built.Result;
        backgroundEffect?.End();
        var effect = arena.Arena.Record.Menu;
        backgroundEffect = arena.Effects.Keep(effect.Effect, default, tint: effect.Tint);
        Show(arena.Stage);
    }

    /// <summary>Until the arena is built, the avatar stands on an empty stage.</summary>
    void Show(Stage next)
    {
        if (World.Stage == stage)
            World.Stage = next;
        stage = Avatar.Stage = next;
        stage.Models.AddRange(mounted);
        stage.Camera.Target = target;
        stage.Camera.FieldOfView = 25.5f;
        CastShadow();
    }

    void CastShadow()
    {
        stage.Effects.RemoveAll(effect => effect is ContactShadow);
        if (arena != null && Avatar.Fighter != null)
            stage.Effects.Add(new ContactShadow(Avatar.Fighter, FighterStudio.Instance.Effects));
    }

    void ShowArena()
    {
        var scene = GetScene();
        if (scene == shownScene || scene.Length == 0)
            return;
        shownScene = scene;
        SettingsManager.Instance.SetBackground(scene);
        building = FighterStudio.Instance.MakeArena(scene);
        TakeArena();
    }

    /// <summary>Starts building the avatar and the arena ahead of the menu.</summary>
    public static Task[] Prepare()
    {
        var studio = FighterStudio.Instance;
        return [studio.Make(CurrentPlayer.Player.GetActiveLook(), isCloseUp: true), studio.MakeArena(GetScene())];
    }

    static string GetScene() => CurrentPlayer.Data.GetMenuBackground()?.MainMenuSpriteName ?? "";
}
