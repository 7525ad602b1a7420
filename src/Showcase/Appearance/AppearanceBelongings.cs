/*
 * Fills an account with cosmetics by writing records straight into the player's data, one kind
 * after the other, without a purchase. The local Add gives each kind the same treatment: it skips
 * what the player has, and marks as new whatever the unseen list names.
 */
using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Showcase;

/// <summary>Skins of four sets, both full-body sets and most cosmetics, some of them new. The dearest emotes are left to buy.</summary>
sealed class AppearanceBelongings : Belongings
{
    /// <summary>
    /// Matched against the end of a set's ID, so a prefix before the name does not matter.
    /// </summary>
    static readonly string[] skinSets = ["ember", "cup", "harvest", "midnight"];
    static readonly string[] unseen =
        ["SK-cup-helmet", "SK-ember-ls", "FB-statue", "EM-clap", "EI-flame", "IB-torch", "BG-grove", "CB-steel"];

    public override void Give(Account player)
    {
        var data = player.Data;
        Add(data.EquipmentSkins, GameData.EquipmentSkinSets.Where(set => skinSets.Any(set.ID.EndsWith))
            .SelectMany(set => set.ArmorSkins.Where(id => id != "SK-midnight-hips").Concat(WeaponType.Members!.Select(set.GetWeaponSkin))));
        Add(data.FullBodySkinSets, GameData.EquipmentFullBodySkinSets.Select(set => set.ID));
        // The last two emotes stay unowned, and EmotePreviewGallery offers the very last one for
        // sale.
        Add(data.Emotes, GameData.Emotes.SkipLast(2).Select(emote => emote.ID));
        Add(data.Emoticons, GameData.Emoticons.Select(emoticon => emoticon.ID));
        Add(data.IntroBanners, GameData.IntroBanners.Select(banner => banner.ID).Where(id => id != GameData.GameConfig.AIBannerID));
        Add(data.Backgrounds, GameData.Backgrounds.Take(6).Select(background => background.ID));
        Add(data.ChatBubbles, GameData.ChatBubbles.Select(bubble => bubble.ID));

        void Add<T>(PlayerRecords<T> records, IEnumerable<string> ids) where T : BasePlayerCosmetic, new()
        {
            // The filter runs lazily, so each id is checked only after the earlier ones were
            // added.
            foreach (var id in ids.Where(id => !records.Has(id)))
                records.Add(new() { CosmeticID = id, PlayerID = player.ID, IsNew = unseen.Contains(id) });
        }
    }
}
