using Quenvar.Media;

namespace Quenvar.Lirra.Showcase;

/// <summary>Portraits, and the icons of armour and weapons.</summary>
[GalleryEntry("equipment")]
sealed class EquipmentGallery : Component
{
    static readonly string[] slots = ["helmet", "waist", "arms", "hips", "feet"];
    static readonly string[] bodies = ["male", "female", "minion"];
    static readonly string[] weaponTypes = ["ls", "ss", "gw"];

    readonly List<(Image Image, Func<ImageData?> Ask)> waiting = [];

    protected override void OnWake()
    {
        Object.Add<Canvas>();
        Object.Add<Panel>().Style = "screen";
        var pictures = FighterStudio.Instance.Pictures;
        var wardrobe = FighterStudio.Instance.Wardrobe;
        var sets = wardrobe.Sets.Skip(6).Take(12).ToArray();
        for (var column = 0; column < sets.Length; column++)
        {
            var (set, rarity) = (sets[column], column / 3);
            var garment = wardrobe.Find(set, rarity);
            var look = new Look { Body = bodies[column % bodies.Length], Face = column % 4 + 1 }.Wearing(garment);
            Show(column, 0, () => pictures.Portrait(look));
            for (var row = 0; row < slots.Length; row++)
            {
                var slot = slots[row];
                Show(column, row + 1, () => pictures.Armour(slot, garment));
            }
            for (var row = 0; row < weaponTypes.Length; row++)
            {
                var weapon = new WeaponLook($"EQ-{set}-{weaponTypes[row]}", rarity);
                Show(column, slots.Length + row + 1, () => pictures.Weapon(weapon));
            }
        }
    }

    /// <summary>Pictures come one after the other.</summary>
    protected override void OnFrame() => waiting.RemoveAll(entry =>
    {
        if (entry.Ask() is not { } picture)
            return false;
        entry.Image.Picture = new BitmapPicture(picture);
        return true;
    });

    void Show(int column, int row, Func<ImageData?> ask)
    {
        var place = Object.Create($"{row}.{column}");
        place.Rect.Shape = new()
        {
            AnchorMin = new(0, 1), AnchorMax = new(0, 1), Pivot = new(0, 1), Position = new(20 + column * 120, -16 - row * 120),
            SizeDelta = new(110), FitWidth = false, FitHeight = false,
        };
        waiting.Add((place.Add<Image>(), ask));
    }
}
