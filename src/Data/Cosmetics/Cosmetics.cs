namespace Quenvar.Lirra.Data;

/// <summary>A picture behind the main menu and other screens.</summary>
public sealed record GameDataBackground : ISeasonPassUIInfo
{
    [JsonPropertyName("bg_image_id")] public string ID { get; init; } = "";
    [JsonPropertyName("localization_name"), Text] public string LocalizationName { get; init; } = "";
    [JsonPropertyName("localization_desc"), Text] public string LocalizationDesc { get; init; } = "";
    [JsonPropertyName("bg_image_icon"), Picture] public string IconName { get; init; } = "";
    [JsonPropertyName("preview_sprite"), Picture] public string PreviewSprite { get; init; } = "";
    [JsonPropertyName("preview_popup_sprite"), Picture] public string PreviewPopupSprite { get; init; } = "";
    [JsonPropertyName("bg_image_sprite"), Picture] public string MainMenuSpriteName { get; init; } = "";
    [JsonPropertyName("bg_image_sprite_ui"), Picture] public string GeneralSpriteName { get; init; } = "";
    [JsonPropertyName("rarity")] public Rarity Rarity { get; init; } = Rarity.Common;
    [JsonPropertyName("unlock_rank")] public int UnlockRank { get; init; }

    [Asset(AssetKind.Rendered)] public string GetIconPath(bool isMale) => $"AssetBundles/UI/Backgrounds/Icons/{IconName}";
    [Asset(AssetKind.Rendered)] public string GetPreviewIconPath(bool isMale) => $"AssetBundles/UI/Backgrounds/Icons/{PreviewSprite}";
    [Asset(AssetKind.Rendered)]
    public string GetPreviewPopupPath(bool isMale) => $"AssetBundles/UI/Backgrounds/MainMenu/{PreviewPopupSprite}";
    [Asset(AssetKind.Rendered)] public string GetMainMenuImagePath() => $"AssetBundles/UI/Backgrounds/MainMenu/{MainMenuSpriteName}";
    [Asset(AssetKind.Rendered)] public string GetGeneralImagePath() => $"AssetBundles/UI/Backgrounds/General/{GeneralSpriteName}";
}

/// <summary>The frame around a player's chat messages.</summary>
public sealed record GameDataChatBubble : ISeasonPassUIInfo
{
    [JsonPropertyName("chat_bubble_id")] public string ID { get; init; } = "";
    [JsonPropertyName("localization_name"), Text] public string LocalizationName { get; init; } = "";
    [JsonPropertyName("localization_desc"), Text] public string LocalizationDesc { get; init; } = "";
    [JsonPropertyName("chat_bubble_icon"), Picture] public string IconName { get; init; } = "";
    [JsonPropertyName("preview_sprite"), Picture] public string PreviewSprite { get; init; } = "";
    [JsonPropertyName("preview_popup_sprite"), Picture] public string PreviewPopupSprite { get; init; } = "";
    [JsonPropertyName("chat_bubble_sprite"), Picture] public string SpriteName { get; init; } = "";
    [JsonPropertyName("rarity")] public Rarity Rarity { get; init; } = Rarity.Common;

    [Asset] public string GetIconPath(bool isMale) => $"AssetBundles/UI/ChatBubbles/ChatIcon/{IconName}";
    [Asset] public string GetPreviewIconPath(bool isMale) => $"AssetBundles/UI/ChatBubbles/ChatIcon/{PreviewSprite}";
    [Asset] public string GetPreviewPopupPath(bool isMale) => $"AssetBundles/UI/ChatBubbles/ChatIcon/{PreviewPopupSprite}";
    [Asset] public string GetImagePath() => $"AssetBundles/UI/ChatBubbles/Chat/{SpriteName}";
}

/// <summary>A gesture or dance of a fighter.</summary>
public sealed record GameDataEmote : ISeasonPassUIInfo
{
    [JsonPropertyName("emote_id")] public string ID { get; init; } = "";
    [JsonPropertyName("localization_name"), Text] public string LocalizationName { get; init; } = "";
    [JsonPropertyName("localization_desc"), Text] public string LocalizationDesc { get; init; } = "";
    [JsonPropertyName("animation_name")] public string AnimationName { get; init; } = "";
    [JsonPropertyName("animation_state_name")] public string AnimationStateName { get; init; } = "";
    [JsonPropertyName("sprite_name"), Picture] public string SpriteName { get; init; } = "";
    [JsonPropertyName("preview_sprite"), Picture] public string PreviewSprite { get; init; } = "";
    [JsonPropertyName("preview_popup_sprite"), Picture] public string PreviewPopupSprite { get; init; } = "";
    [JsonPropertyName("hard_currency_price")] public long HardCurrencyPrice { get; init; }
    [JsonPropertyName("rarity")] public Rarity Rarity { get; init; } = Rarity.Common;

    [Asset(AssetKind.Rendered)] public string GetIconPath(bool isMale) => $"AssetBundles/UI/Common/EmoteIcons/{SpriteName}";
    [Asset(AssetKind.Rendered)] public string GetPreviewIconPath(bool isMale) => $"AssetBundles/UI/Common/EmoteIcons/{PreviewSprite}";
    [Asset(AssetKind.Rendered)] public string GetPreviewPopupPath(bool isMale) => $"AssetBundles/UI/Common/EmoteIcons/{PreviewPopupSprite}";
}

/// <summary>A small picture that a player can show in place of words.</summary>
public sealed record GameDataEmoticon : ISeasonPassUIInfo
{
    [JsonPropertyName("emoticon_id")] public string ID { get; init; } = "";
    [JsonPropertyName("localization_name"), Text] public string LocalizationName { get; init; } = "";
    [JsonPropertyName("emoticon_icon"), Picture] public string IconName { get; init; } = "";
    [JsonPropertyName("emoticon_sprite"), Picture] public string SpriteName { get; init; } = "";
    [JsonPropertyName("preview_sprite"), Picture] public string PreviewSprite { get; init; } = "";
    [JsonPropertyName("preview_popup_sprite"), Picture] public string PreviewPopupSprite { get; init; } = "";
    [JsonPropertyName("rarity")] public Rarity Rarity { get; init; } = Rarity.Common;

    [Asset] public string GetIconPath(bool isMale) => $"AssetBundles/UI/Common/EmoticonIcons/{IconName}";
    [Asset] public string GetPreviewIconPath(bool isMale) => $"AssetBundles/UI/Common/EmoticonIcons/{PreviewSprite}";
    [Asset] public string GetPreviewPopupPath(bool isMale) => $"AssetBundles/UI/Common/EmoticonIcons/{PreviewPopupSprite}";
    [Asset] public string GetImagePath() => $"AssetBundles/UI/Common/Emoticons/{SpriteName}";
}

/// <summary>The banner that a fighter shows before a fight.</summary>
public sealed record GameDataIntroBanner : ISeasonPassUIInfo
{
    [JsonPropertyName("intro_banner_id")] public string ID { get; init; } = "";
    [JsonPropertyName("localization_name"), Text] public string LocalizationName { get; init; } = "";
    [JsonPropertyName("localization_desc"), Text] public string LocalizationDesc { get; init; } = "";
    [JsonPropertyName("intro_banner_icon"), Picture] public string IconName { get; init; } = "";
    [JsonPropertyName("preview_sprite"), Picture] public string PreviewSprite { get; init; } = "";
    [JsonPropertyName("preview_popup_sprite"), Picture] public string PreviewPopupSprite { get; init; } = "";
    [JsonPropertyName("intro_banner_sprite"), Picture] public string SpriteName { get; init; } = "";
    [JsonPropertyName("rarity")] public Rarity Rarity { get; init; } = Rarity.Common;

    [Asset] public string GetIconPath(bool isMale) => $"AssetBundles/UI/IntroBanners/Icons/{IconName}";
    [Asset] public string GetPreviewIconPath(bool isMale) => $"AssetBundles/UI/IntroBanners/BannerImages/{PreviewSprite}";
    [Asset] public string GetPreviewPopupPath(bool isMale) => $"AssetBundles/UI/IntroBanners/BannerImages/{PreviewPopupSprite}";
    [Asset] public string GetBannerPath() => $"AssetBundles/UI/IntroBanners/Banners/{SpriteName}";
}
