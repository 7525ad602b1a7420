namespace Quenvar.Lirra.Showcase;

/// <summary>All weapons of the shop and the wardrobe, a row for each weapon type.</summary>
[GalleryEntry("weapons")]
sealed class WeaponsGallery : Component
{
    protected override void OnWake()
    {
        var folder = ContentFiles.PathOf("look");
        var armoury = new Armoury(folder);
        var skeleton = Skeleton.ReadAll(folder)["male"];
        var stage = new Stage { Background = new(0x3E, 0x3A, 0x54), Light = new() { FogDensity = 0 } };
        var rows = armoury.Models.Where(name => name.Contains('-')).GroupBy(name => name[^2..]).Select((row, y) => (row.ToArray(), y));
        foreach (var (row, y) in rows)
            for (var x = 0; x < row.Length; x++)
            {
                var (mesh, _) = armoury.Build(new(row[x], row[x][0] == 'E' ? x / 3 : 2), skeleton, .008f);
                var shieldPlace = Matrix4x4.CreateRotationY(-1.3f) * Matrix4x4.CreateTranslation(0, -.5f, 0);
                stage.Models.Add(new(ModelRole.Fighter, new ModelPart(mesh, TwoSided: true))
                {
                    Bones = [.. skeleton.Bones.Select(bone => bone == "shield" ? shieldPlace : Matrix4x4.Identity)],
                    Place = Matrix4x4.CreateRotationY(-.25f)
                        * Matrix4x4.CreateTranslation((x - row.Length / 2f + .5f) * .5f, 1.35f - 1.62f * y - (y == 2 ? .45f : 0), 0),
                });
            }
        (stage.Camera.Position, stage.Camera.Target, stage.Camera.FieldOfView) = (new(0, 0, 24), new(0, -.4f, 0), 14.4f);
        World.Stage = stage;
    }
}
