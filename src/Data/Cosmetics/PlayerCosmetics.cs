namespace Quenvar.Lirra.Data;

/// <summary>A cosmetic item that a player owns. Ids are unique across all kinds of cosmetics.</summary>
public abstract class BasePlayerCosmetic : PlayerItem
{
    /// <summary>The player shows it to others.</summary>
    [JsonPropertyName("is_active")] public virtual bool IsActive { get; set; }

    [JsonIgnore] public abstract string CosmeticID { get; set; }

    protected internal sealed override string Key => CosmeticID;
    public sealed override string GetItemGameDataID() => CosmeticID;

    public sealed override void UpdateAdditionalRewardData(PlayerData player, GameData data) =>
        IsNewReward = !player.Cosmetics.Any(cosmetic => cosmetic.CosmeticID == CosmeticID);
}

public sealed class PlayerBackground : BasePlayerCosmetic
{
    [JsonPropertyName("background_id")] public override string CosmeticID { get; set; } = "";
    public override RewardType GetRewardType() => RewardType.BackgroundImage;
}

public sealed class PlayerChatBubble : BasePlayerCosmetic
{
    [JsonPropertyName("chat_bubble_id")] public override string CosmeticID { get; set; } = "";
    public override RewardType GetRewardType() => RewardType.ChatBubble;
}

public sealed class PlayerIntroBanner : BasePlayerCosmetic
{
    [JsonPropertyName("intro_banner_id")] public override string CosmeticID { get; set; } = "";
    public override RewardType GetRewardType() => RewardType.IntroBanner;
}

public sealed class PlayerEmote : BasePlayerCosmetic
{
    [JsonPropertyName("emote_id")] public override string CosmeticID { get; set; } = "";
    [JsonPropertyName("purchased_at")] public DateTime PurchasedAt { get; set; }
    public override RewardType GetRewardType() => RewardType.Emote;
}

/// <summary>An emoticon is active while it has a slot.</summary>
public sealed class PlayerEmoticon : BasePlayerCosmetic
{
    /// <summary>Slots are numbered from 0.</summary>
    public const int SlotCount = 4;

    [JsonPropertyName("emoticon_id")] public override string CosmeticID { get; set; } = "";
    [JsonPropertyName("slot_id")] public int? SlotID { get; set; }
    [JsonPropertyName("is_active")] public override bool IsActive => SlotID != null;
    public override RewardType GetRewardType() => RewardType.Emoticon;
}

/// <summary>A look for a piece of equipment, or for the whole body.</summary>
public abstract class BasePlayerSkin : BasePlayerCosmetic
{
    [JsonPropertyName("equipment_skin_id")] public sealed override string CosmeticID { get; set; } = "";
}

public sealed class PlayerEquipmentSkin : BasePlayerSkin
{
    public override RewardType GetRewardType() => RewardType.Skin;
}

public sealed class PlayerFullBodySkinSet : BasePlayerSkin
{
    public override RewardType GetRewardType() => RewardType.FullBodySkinSet;
}
