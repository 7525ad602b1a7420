using System.Numerics;
using Quenvar.Engine;
using Quenvar.Forge;
using Quenvar.Lirra.Arenas;
using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.MainMenu;

/// <summary>The place behind the main menu: the arena of the player's background, with his fighter before it. Hidden with its object.</summary>
public sealed class MenuStage : Component
{
    /// <summary>How far the eye follows the pointer, in metres, and how soon.</summary>
    const float Parallax = .16f, ParallaxTime = .5f;

    static readonly Vector3 eye = new(0, 1.2f, 5.8f), target = new(0, .95f, 0);

    readonly Stage stage = new() { HasVignette = true };
    Task<Arena>? arena;
    string shownArena = "";
    float lean;

    public Avatar Avatar { get; private set; } = null!;

    protected override void OnWake()
    {
        stage.Background = World.Screen.Painter.FindColor("soot800") ?? default;
        (stage.Camera.Target, stage.Camera.FieldOfView) = (target, 25.5f);
        var place = Object.Create("Avatar");
        place.Placement.LocalEuler = new(0, -32, 0);
        Avatar = place.Add<Avatar>();
        Avatar.Stage = stage;
        Avatar.Face.StartIdle();
        place.Add<PlayerAvatar>();
        WhileAlive(ShowArena, on => CurrentPlayer.Data.CosmeticDataChanged += on, off => CurrentPlayer.Data.CosmeticDataChanged -= off);
        ShowArena();
    }

    protected override void OnEnable() => World.Stage = stage;

    protected override void OnDisable()
    {
        if (World.Stage == stage)
            World.Stage = null;
    }

    protected override void OnFrame()
    {
        if (arena is { IsCompleted: true } built)
        {
            arena = null;
            if (built.IsCompletedSuccessfully)
                stage.SetUp(built.Result);
            else
                EngineLog.Exception(built.Exception!.GetBaseException());
        }
        // Before its first move the pointer is nowhere.
        var wanted = World.Input.Position == default ? 0 : World.Input.Position.X / World.Screen.Size.X * 2 - 1;
        lean = float.Lerp(lean, wanted, Math.Min(1, Clock.UnscaledDelta / ParallaxTime));
        stage.Camera.Position = eye + new Vector3(lean * Parallax, 0, 0);
    }

    void ShowArena()
    {
        var background = CurrentPlayer.Data.Backgrounds.FirstOrDefault(background => background.IsActive) ?? CurrentPlayer.Data.Backgrounds.FirstOrDefault();
        var scene = GameData.Current.Backgrounds.FirstOrDefault(row => row.ID == background?.CosmeticID)?.MainMenuSpriteName ?? "";
        if (scene == shownArena || scene.Length == 0)
            return;
        shownArena = scene;
        var studio = FighterStudio.Instance;
        var quality = studio.Quality;
        arena = Task.Run(() => studio.Arenas.Build(scene, quality));
    }
}
