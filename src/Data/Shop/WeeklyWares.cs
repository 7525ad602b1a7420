namespace Quenvar.Lirra.Data;

/// <summary>What the weekly shelves are drawn from, and whether the player owns it.</summary>
public static class WeeklyWares
{
    public static IEnumerable<(string ID, bool IsOwned)> GetSkinSets(GameData data, PlayerData player) =>
        data.SkinShopData.Select(set => (set.SkinSetID, set.HasAll(player)));

    public static IEnumerable<(string ID, bool IsOwned)> GetEmotes(GameData data, PlayerData player) =>
        data.Emotes.Where(emote => emote.HardCurrencyPrice > 0).Select(emote => (emote.ID, player.Emotes.Has(emote.ID)));

    /// <summary>Whether something that the player lacks is not on the shelf.</summary>
    public static bool HasNewFor(this IEnumerable<(string ID, bool IsOwned)> wares, IEnumerable<string> shelf) =>
        wares.Any(ware => !ware.IsOwned && !shelf.Contains(ware.ID));
}
