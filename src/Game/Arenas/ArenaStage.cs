using Quenvar.Forge;

namespace Quenvar.Lirra.Arenas;

/// <summary>Sets up a stage as an arena: its light, its scenery and its ground.</summary>
public static class ArenaStage
{
    public static void SetUp(this Stage stage, Arena arena, bool hasReflections = true)
    {
        var look = arena.Look;
        stage.Light = LightOf(look.Light);
        stage.Background = stage.Light.Fog;
        stage.HasVignette = true;
        stage.Models.RemoveAll(model => model.Role != ModelRole.Fighter);
        stage.Models.Add(new(ModelRole.Sky, new ModelPart(Arena.SkyMesh)) { Picture = arena.Sky });
        var ground = hasReflections ? Arena.GroundMesh : Arena.ClosedGroundMesh;
        stage.Models.Add(new(ModelRole.Prop, new ModelPart(ground)) { Picture = arena.Ground });
        stage.Models.AddRange(arena.Props.Select(prop =>
            new Model(ModelRole.Prop, [.. prop.Meshes.Select(mesh => new ModelPart(mesh, TwoSided: true))]) { Place = prop.Place }));
        stage.Models.Add(new(ModelRole.Floor, new ModelPart(Arena.FloorMesh)) { Picture = arena.Floor, Wet = look.Floor.Wet });
        stage.QueueUploads();
    }

    public static StageLight LightOf(ArenaLight light)
    {
        Color.TryParse(light.Fog, out var fog);
        return new()
        {
            KeyDir = light.KeyDir,
            Key = light.Key,
            Sky = light.Sky,
            Ground = light.Ground,
            RimDir = light.RimDir,
            Rim = light.Rim,
            Fog = fog,
            FogDensity = light.FogDensity,
            FogStart = light.FogStart,
            Exposure = light.Exposure,
            Saturation = light.Saturation,
            SceneryShade = light.Shade,
        };
    }
}
