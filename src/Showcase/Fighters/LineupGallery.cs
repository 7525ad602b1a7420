namespace Quenvar.Lirra.Showcase;

/// <summary>Every body and every kind of armour side by side, then one set through the rarities.</summary>
[GalleryEntry("lineup")]
sealed class LineupGallery : Component
{
    static readonly (string Body, string Set, int Rarity, string Weapon, bool Helmet)[] bodies =
    [
        ("male", "plainRed", 0, "sword", false), ("female", "plainTeal", 0, "sword", false),
        ("male", "greenAndHide", 1, "greatWeapon", true),
        ("female", "ivoryAndTeal", 2, "sword", true), ("female", "steelAndViolet", 2, "swordAndShield", false),
        ("minion", "greenAndHide", 1, "swordAndShield", true), ("minion", "steelAndCrimson", 2, "greatWeapon", true),
    ];
    static readonly (string Body, string Set, int Rarity, string Weapon, bool Helmet)[] rarities =
    [
        .. Enumerable.Range(0, 4).Select(rarity => ("male", "steelAndCrimson", rarity, "sword", true)),
        .. new[] { 0, 2, 3 }.Select(rarity => ("female", "ivoryAndTeal", rarity, "swordAndShield", true)),
    ];

    protected override void OnWake()
    {
        var studio = new FigureStudio();
        var stage = FigureStudio.Stage();
        foreach (var (row, depth) in new[] { (bodies, 0f), (rarities, -3.4f) })
            stage.Models.AddRange(row.AsParallel().AsOrdered().Select((entry, i) =>
            {
                var garment = studio.Wardrobe.Find(entry.Set, entry.Rarity);
                var weapon = new WeaponLook(entry.Weapon, entry.Rarity) { Accent = garment.Colors.Accent };
                var look = new Look { Body = entry.Body, Weapon = weapon }.Wearing(garment);
                var place = new Vector3((i - 3) * 1.16f + (depth < 0 ? .3f : -.1f), 0, depth);
                return studio.Build(entry.Helmet ? look : look with { Helmet = new() }, place).Model;
            }));
        (stage.Camera.Position, stage.Camera.Target, stage.Camera.FieldOfView) = (new(0, 4.2f, 11), new(0, .8f, -1), 29);
        World.Stage = stage;
    }
}
