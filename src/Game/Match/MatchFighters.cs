using Quenvar.Forge;
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Match;

/// <summary>Turns the description of a match into what is shown: the fighters' looks, their banners and the arena.</summary>
public static class MatchFighters
{
    /// <summary>With the active preset.</summary>
    public static Look PlayerLook => CurrentPlayer.Player.GetActiveLook();

    public static Look GetLook(this MatchmakingUserData fighter)
    {
        var data = GameData.Current;
        var skins = fighter.GetSkinIDs(data).Select(data.GetSkin).OfType<GameDataEquipment>();
        var worn = AvatarLook.GetSkinnedEquipments(fighter.Equipments.Select(piece => piece.GetGameData()), skins);
        return AvatarLook.Create(data, fighter.User, fighter.GetAvatarGender(data), worn, FighterStudio.Instance.Wardrobe);
    }

    public static int GetPower(this MatchmakingUserData fighter) =>
        EquipmentPowerCalculator.GetEquipmentsPower(GameData.Current, fighter.User.Level, [.. fighter.Equipments]);

    /// <summary>What the versus screen shows of a fighter.</summary>
    public static IntroducedFighter Introduce(this MatchmakingUserData fighter, Look look) =>
        new(fighter.User.GetShownName(), fighter.User.Level, look)
        {
            Power = fighter.GetPower(),
            Rating = fighter.User.PVPRating, Rank = fighter.User.GetPVPRank(), Banner = GetBanner(fighter)?.GetBannerPath() ?? "",
            ClanName = fighter.ClanInfo?.Name ?? "", ClanBadge = Clans.ClanBadge.SymbolOf(fighter.ClanInfo?.Badge),
        };

    /// <summary>The wanted arena; when there is no such one, the room decides, so that both games take the same.</summary>
    public static BattleScene GetScene(this MatchmakingData match, PVPScene? wanted)
    {
        var scenes = GameData.Current.BattleScenes;
        return scenes.FirstOrDefault(scene => scene.Scene == wanted)
            ?? scenes[(uint)match.RoomId.GetStableHash() % scenes.Length];
    }

    /// <summary>The same for all who see the match. Matches against the computer share a room id, so the fighters count too.</summary>
    public static int GetArenaSeed(this MatchmakingData match) => match.Data.Values.Aggregate(match.RoomId.GetStableHash(),
        (seed, fighter) => seed ^ $"{fighter.User.Name} {fighter.User.PVPRating}".GetStableHash());

    static GameDataIntroBanner? GetBanner(MatchmakingUserData fighter) =>
        fighter.AIBattleData != null ? GameData.Current.GetAIIntroBannerData()
        : fighter.IntroBanner is { } own ? GameData.Current.GetGameDataIntroBannerById(own.CosmeticID)
        : GameData.Current.GetDefaultIntroBannerData();
}
