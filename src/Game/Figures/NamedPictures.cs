using Quenvar.Lirra.Data.Authoring;
using Quenvar.Lirra.Fighters;
using Quenvar.Media;

namespace Quenvar.Lirra.Figures;

/// <summary>
/// The pictures that the game data names by their paths and that are rendered: cards, equipment, people and places.
/// All others are painted by the style.
/// </summary>
public sealed class NamedPictures : Singleton<NamedPictures>
{
    Dictionary<string, Func<Picture?>> makers = [];
    GameData? known;

    /// <summary>Null for a path that is not rendered; an empty picture until it is made.</summary>
    public Picture? Find(string path) => FindMaker(path) is { } make ? make() ?? BitmapPicture.Empty : null;

    /// <summary>Whether a path is rendered, without rendering it.</summary>
    public bool Has(string path) => FindMaker(path) != null;

    Func<Picture?>? FindMaker(string path)
    {
        if (GameAuthentication.Instance.GameData is not { } data)
            return null;
        if (data != known)
        {
            makers = ReadMakers(data);
            known = data;
        }
        return makers.GetValueOrDefault(path) ?? FindPlaceOf(path);
    }

    /// <summary>The films also show places with one of the story's people: "place Horksbane tollkeeper".</summary>
    static Func<Picture?>? FindPlaceOf(string path) =>
        path.StartsWith("place ") && path.Split(' ') is [_, var scene, var person] && NPC.FromString(person) is { } npc
            ? Rendered(() => Pictures.Place(scene, Stories.Person.LookOf(npc))) : null;

    static Dictionary<string, Func<Picture?>> ReadMakers(GameData data)
    {
        var makers = new Dictionary<string, Func<Picture?>>();
        foreach (var asset in AssetPaths.Of(data).Where(asset => asset.Kind == AssetKind.Rendered))
            if (MakerOf(data, asset.Record) is { } make)
                makers.TryAdd(asset.Path, make);
        return makers;
    }

    /// <summary>Returns how to render what a record describes; null if nothing can.</summary>
    public static Func<Picture?>? MakerOf(GameData data, object record)
    {
        return record switch
        {
            GameDataCard card => Rendered(() => Pictures.Card(card)),
            GameDataEquipment piece => Rendered(() => Pictures.Equipment(piece, Studio.Wardrobe)),
            GameDataBackground background => Place(background.MainMenuSpriteName),
            BattleScene scene => Place(scene.Scene.ToString()),
            PVPRank rank => Place(rank.Scene.ToString()),
            CampaignEpisodeData episode => Place(episode.Scene.ToString()),
            BossData boss => Rendered(() => Pictures.Whole(LookOf(data, boss))),
            GameDataFullBodySkinSet set => Rendered(() => Pictures.Whole(LookOf(data, set))),
            GameDataEmote emote => Rendered(() => Pictures.Moving(FighterCast.Find("sword"), emote.AnimationStateName)),
            GameDataCharacterCustomization { PresetColor: "" } choice => Rendered(() => Pictures.Portrait(LookOf(data, choice))),
            GameDataCharacterCustomization choice => () =>
                new PanelPicture("swatch") { Color = Color.TryParse(choice.PresetColor, out var color) ? color : null },
            _ => null,
        };

        static Func<Picture?> Place(string scene) => Rendered(() => Pictures.Place(scene));
    }

    static Func<Picture?> Rendered(Func<ImageData?> render) => () => render() is { } image ? new BitmapPicture(image) : null;

    static FighterStudio Studio => FighterStudio.Instance;
    static FigurePictures Pictures => Studio.Pictures;

    internal static Forge.Look LookOf(GameData data, BossData boss)
    {
        if (Bosses.Find(boss.Skeleton) is { } own)
            return own.Apply(new());
        var opponent = data.GetAIEquipmentData(boss.AINumber)!;
        var skins = opponent.CreateSkins(data).Select(skin => data.GetSkin(skin.CosmeticID)!);
        return AvatarLook.Create(data, new(), opponent.Gender, skins, Studio.Wardrobe);
    }

    static Forge.Look LookOf(GameData data, GameDataFullBodySkinSet set) => AvatarLook.Create(
        data, new(), set.FixedGender ? set.Gender : Gender.Male, set.GetPieces(data), Studio.Wardrobe);

    /// <summary>A face or a body that can be chosen, in plain clothes.</summary>
    static Forge.Look LookOf(GameData data, GameDataCharacterCustomization choice) => AvatarLook.Create(
        data, new() { FacePreset = choice.PresetID }, choice.IsForFemale ? Gender.Female : Gender.Male, [], Studio.Wardrobe);
}
