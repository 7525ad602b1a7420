using System.Numerics;
using Quenvar.Engine;
using Quenvar.Forge;
using Quenvar.Lirra.Fighters;
using Quenvar.Lirra.Figures;

namespace Quenvar.Lirra.Desktop;

/// <summary>Pictures that come one after the other, in a grid.</summary>
abstract class PicturesGallery : Component
{
    readonly List<(Image Image, Func<Picture?> Ask)> waiting = [];

    protected FigurePictures Pictures { get; } = FighterStudio.Instance.Pictures;

    protected override void OnWake()
    {
        Object.Add<Canvas>();
        Object.Add<Panel>().Style = "screen";
        Fill();
    }

    protected override void OnFrame()
    {
        foreach (var (image, ask) in waiting)
            image.Picture = ask() ?? image.Picture;
    }

    protected abstract void Fill();

    protected void Show(int column, int row, Vector2 size, Func<Picture?> ask)
    {
        var place = Object.Create($"{row}.{column}");
        place.Rect.Shape = new() { AnchorMin = new(0, 1), AnchorMax = new(0, 1), Pivot = new(0, 1), Position = new(20 + column * (size.X + 10), -16 - row * (size.Y + 10)), SizeDelta = size, FitWidth = false, FitHeight = false };
        waiting.Add((place.Add<Image>(), ask));
    }
}

/// <summary>The card of every move.</summary>
[GalleryEntry("cards")]
sealed class CardsGallery : PicturesGallery
{
    const int Columns = 15;

    protected override void Fill()
    {
        var data = System.Text.Json.JsonDocument.Parse(File.ReadAllBytes(Path.Combine(ContentFiles.Folder, "data", "cards.json"))).RootElement;
        var moves = data.GetProperty("cards_configuration").EnumerateArray().ToDictionary(card => card.GetProperty("id").GetString()!);
        var number = 0;
        foreach (var card in data.GetProperty("cards").EnumerateArray())
        {
            string Text(string name) => card.GetProperty(name).GetString()!;
            var move = moves[Text("id")];
            var (kind, rarity, weapon) = (Text("cards_type"), Text("rarity"), Text("weapon_class"));
            var action = new[] { "attack_type", "defense_type", "support_type" }.Select(name => move.TryGetProperty(name, out var value) ? value.GetString() : null).First(value => value != null)!;
            Show(number % Columns, number / Columns, new(114, 160), () => new CardPicture(rarity)
            {
                Kind = kind,
                Cost = card.GetProperty("stamina_cost").GetInt32(),
                Relief = Pictures.Card(action, weapon, kind, rarity),
                Move = action,
            });
            number++;
        }
    }
}

/// <summary>Portraits, and the icons of armour and weapons.</summary>
[GalleryEntry("equipment")]
sealed class EquipmentGallery : PicturesGallery
{
    static readonly string[] slots = ["helmet", "waist", "arms", "hips", "feet"];
    static readonly string[] bodies = ["male", "female", "minion"];
    static readonly string[] ways = ["ls", "ss", "gw"];

    protected override void Fill()
    {
        var wardrobe = FighterStudio.Instance.Wardrobe;
        var sets = wardrobe.Sets.Skip(6).Take(12).ToArray();
        for (var column = 0; column < sets.Length; column++)
        {
            var (set, rarity) = (sets[column], column / 3);
            var garment = wardrobe.Find(set, rarity);
            var look = new Look { Body = bodies[column % bodies.Length], Face = column % 4 + 1 }.Wearing(garment);
            Show(column, 0, new(110, 110), () => Bitmap(Pictures.Portrait(look)));
            for (var row = 0; row < slots.Length; row++)
            {
                var slot = slots[row];
                Show(column, row + 1, new(110, 110), () => Bitmap(Pictures.Armour(slot, garment)));
            }
            for (var row = 0; row < ways.Length; row++)
            {
                var weapon = new WeaponLook($"EQ-{set}-{ways[row]}", rarity);
                Show(column, slots.Length + row + 1, new(110, 110), () => Bitmap(Pictures.Weapon(weapon)));
            }
        }
    }

    static Picture? Bitmap(Media.ImageData? image) => image == null ? null : new BitmapPicture(image);
}
