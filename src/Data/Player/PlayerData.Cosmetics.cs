namespace Quenvar.Lirra.Data;

// The cosmetics that a player shows.
public sealed partial class PlayerData
{
    /// <summary>
    /// The five kinds of cosmetics and the two of skins: whatever a <see cref="BasePlayerCosmetic.CosmeticID"/> can name.
    /// </summary>
    [JsonIgnore] public IEnumerable<BasePlayerCosmetic> Cosmetics =>
        [.. Backgrounds, .. ChatBubbles, .. Emoticons, .. IntroBanners, .. Emotes, .. EquipmentSkins, .. FullBodySkinSets];

    /// <summary>Raised when a cosmetic item was activated, deactivated or marked as seen.</summary>
    [JsonIgnore] public Signal CosmeticDataChanged { get; } = new();
    public void RaiseCosmeticDataChanged() => CosmeticDataChanged.Raise();

    /// <summary>The picture behind the menus: the active one, else the first; null if the player owns none.</summary>
    public PlayerBackground? GetActiveBackground() =>
        Backgrounds.FirstOrDefault(background => background.IsActive) ?? Backgrounds.FirstOrDefault();
    public PlayerChatBubble? GetActiveChatBubble() => ChatBubbles.FirstOrDefault(bubble => bubble.IsActive) ?? ChatBubbles.FirstOrDefault();

    /// <summary>Whether the item is the last active one of its kind. Only emoticons can all be deactivated.</summary>
    public bool MustStayActive(BasePlayerCosmetic item) =>
        item is { IsActive: true } and not PlayerEmoticon
        && Cosmetics.Count(other => other.IsActive && other.GetType() == item.GetType()) == 1;

    /// <summary>One of the active banners, drawn anew for each match.</summary>
    public PlayerIntroBanner? DrawIntroBanner(Random chance) =>
        IntroBanners.Where(banner => banner.IsActive).ToArray() is { Length: > 0 } active ? active[chance.Next(active.Length)] : null;

    /// <summary>Activates an item. It replaces the active background or chat bubble, or the emoticon in its slot.</summary>
    public void Activate(string cosmeticID, int? slotID = null)
    {
        if (Cosmetics.FirstOrDefault(cosmetic => cosmetic.CosmeticID == cosmeticID) is not { } item)
            return;
        IEnumerable<BasePlayerCosmetic> others = item switch
        {
            PlayerBackground => Backgrounds,
            PlayerChatBubble => ChatBubbles,
            PlayerEmoticon => Emoticons.Where(emoticon => emoticon.SlotID == slotID),
            _ => [],
        };
        foreach (var other in others)
            SetActive(other, false, null);
        SetActive(item, true, slotID);
        RaiseCosmeticDataChanged();
    }

    public void Deactivate(string cosmeticID)
    {
        if (Cosmetics.FirstOrDefault(cosmetic => cosmetic.CosmeticID == cosmeticID) is not { } item)
            return;
        SetActive(item, false, null);
        RaiseCosmeticDataChanged();
    }

    static void SetActive(BasePlayerCosmetic item, bool isActive, int? slotID)
    {
        if (item is PlayerEmoticon emoticon)
            emoticon.SlotID = slotID;
        else
            item.IsActive = isActive;
    }
}
