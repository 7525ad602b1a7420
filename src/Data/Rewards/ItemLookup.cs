namespace Quenvar.Lirra.Data;

public sealed partial class GameData
{
    /// <summary>An item's name and pictures, by its kind and id; amounts such as currencies have no item.</summary>
    public ISeasonPassUIInfo? GetItem(RewardType? type, string id) =>
        type == RewardType.Card ? GetGameDataCardById(id)
        : type == RewardType.Equipment ? GetGameDataEquipmentById(id)
        : type == RewardType.Skin ? GetSkin(id)
        : type == RewardType.FullBodySkinSet ? GetGameDataFullBodySkinSetByID(id)
        : type == RewardType.Emote ? GetGameDataEmoteById(id)
        : type == RewardType.BackgroundImage ? GetGameDataBackgroundById(id)
        : type == RewardType.Emoticon ? GetGameDataEmoticonById(id)
        : type == RewardType.IntroBanner ? GetGameDataIntroBannerById(id)
        : type == RewardType.ChatBubble ? GetGameDataChatBubbleById(id)
        : type == RewardType.LootBox ? GetGameDataLootBoxByID(id)
        : null;

    /// <summary>The look of a skin, whether it stands for itself or belongs to a full body.</summary>
    public GameDataEquipment? GetSkin(string id) =>
        EquipmentFullBodySkins.FirstOrDefault(skin => skin.ID == id) ?? GetGameDataEquipmentSkinById(id);
}
