/*
 * Builds figures and weapons from the look content and checks that the meshes are usable and that
 * the kept copy on disk equals the built one. Each test object has its own temporary folder, so
 * the first build finds nothing kept there.
 */
using System.Numerics;
using Quenvar.Forge;
using Quenvar.Media;

public sealed class FigureTests : IDisposable
{
    static readonly string look = Path.Combine(AppContext.BaseDirectory, "content/look");
    readonly string folder = Directory.CreateTempSubdirectory("figures").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void A_figure_is_whole_and_the_same_from_disk()
    {
        var wearing = new Look { Body = "female", Weapon = new("EQ-moonwoven-ss", 3) }.Wearing(new Wardrobe(look).Find("moonwoven", 3));
        var built = new FigureBuilder(look, folder).Build(wearing, Quality.Low);
        // A new builder on the same folder has no memory of the first and finds its result only
        // through the file.
        var kept = new FigureBuilder(look, folder).Build(wearing, Quality.Low);

        foreach (var mesh in (MeshData[])[built.Body, built.Face.Neutral, built.Weapon!])
        {
            Assert.InRange(mesh.Positions.Length, 100, MeshPacker.MaxVertices);
            Assert.All(mesh.Positions, position => Assert.True(position.Length() < 4));
            // The joint weights of a vertex must add up to 1, to three decimals, or skinning would
            // stretch or shrink the mesh.
            Assert.All(mesh.Weights, weights => Assert.Equal(1, Vector4.Dot(weights, Vector4.One), 3));
        }
        Assert.Equal(built.Body.Positions, kept.Body.Positions);
        Assert.Equal(built.Weapon!.Triangles, kept.Weapon!.Triangles);
        Assert.Equal(built.Mounts, kept.Mounts);

        // The figure of a damaged file is built again.
        var file = Assert.Single(Directory.GetFiles(folder));
        // Keeps only the first 1000 bytes, so the file exists under the right name but cannot be
        // read to its end.
        File.WriteAllBytes(file, File.ReadAllBytes(file)[..1000]);
        Assert.Equal(built.Body.Positions.Length, new FigureBuilder(look, folder).Build(wearing, Quality.Low).Body.Positions.Length);
    }

    [Fact]
    public void Every_weapon_of_the_table_can_be_forged()
    {
        var armoury = new Armoury(look);
        var skeleton = Skeleton.ReadAll(look)["male"];
        foreach (var model in armoury.Models)
            Assert.NotEmpty(armoury.Build(new(model, 3), skeleton, .04f).Mesh.Triangles);
    }
}
