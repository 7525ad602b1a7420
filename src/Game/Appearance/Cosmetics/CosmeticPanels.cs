using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.Clans;

namespace Quenvar.Lirra.Appearance;

/// <summary>One tab of the cosmetic dialog: it previews its kind, fills the dialog's grid and answers the clicks there.</summary>
public abstract class BaseCosmeticPanel : Component
{
    protected const string NoItems = "cosmetic-dialog/no-items";

    internal CosmeticGrid Grid { get; set; } = null!;

    public abstract void OnTabSelected();

    public virtual void OnCellClicked(BaseCosmeticItemHolder cell) { }
}

/// <summary>The name and description of the previewed item, in the colour of its rarity.</summary>
public sealed class CosmeticCaption : Component
{
    [Element] Label nameText = null!;
    [Element] Label detailText = null!;

    /// <param name="descriptionKey">Without one the rarity stands below the name.</param>
    public void Show(ISeasonPassUIInfo item, string? descriptionKey = null) =>
        Show(item.LocalizationName.Get(), (descriptionKey ?? item.Rarity.NameLocalizationKey).Get(), item.Rarity.RarityColorText);

    /// <param name="nameColor">A colour of the style or in hex, like <paramref name="detailColor"/>; empty for the usual one.</param>
    public void Show(string name, string detail = "", string nameColor = "", string detailColor = "")
    {
        nameText.Text = name;
        nameText.Color = FindColor(nameColor);
        detailText.Text = detail;
        detailText.Color = FindColor(detailColor);
        detailText.Visible = detail.Length > 0;
    }

    Color? FindColor(string color) => color.Length == 0 ? null : World.Screen.Painter.FindColor(color);
}

/// <summary>The emote tab: the player's fighter beside his emotes, whose cells switch and preview by themselves.</summary>
public sealed class CosmeticEmotePanel : BaseCosmeticPanel
{
    [Element] AvatarRenderer avatarRenderer = null!;

    public override void OnTabSelected()
    {
        Grid.SetItems<EmoteIconUI>(CurrentPlayer.Data.Emotes, NoItems);
        avatarRenderer.Show(CurrentPlayer.Player.GetActiveLook());
    }
}

/// <summary>The banner tab: the player's own side of an introduction, with the clicked banner.</summary>
public sealed class CosmeticIntroBannerPanel : BaseCosmeticPanel
{
    [Element] IntroductionDialogPlayerPanel previewPanel = null!;

    public override void OnTabSelected()
    {
        Grid.SetItems<IntroBannerItemHolder>(CurrentPlayer.Data.IntroBanners, NoItems);
        Preview(CurrentPlayer.Data.DrawIntroBanner(Random.Shared)?.GetItem() ?? GameData.Current.GetDefaultIntroBannerData());
    }

    public override void OnCellClicked(BaseCosmeticItemHolder cell)
    {
        foreach (var other in Grid.Cells)
            other.SetSelected(other == cell);
        Preview(cell.Info);
    }

    /// <summary>Without the diagonal of a real introduction, and with the whole figure behind the banner.</summary>
    protected override void OnWake()
    {
        previewPanel.Object.GetAllInChildren<Panel>(includeInactive: true).First(panel => panel.Name == "shade").Visible = false;
        var figure = previewPanel.Object.GetInChildren<FighterView>(includeInactive: true)!;
        figure.Shown = 2.4f;
        figure.Middle = 1.08f;
    }

    void Preview(ISeasonPassUIInfo? banner)
    {
        var user = CurrentPlayer.Profile;
        var preset = CurrentPlayer.PresetManager.ActivePreset;
        var clan = ClanSystem.Instance.PlayerClan?.Data;
        previewPanel.Show(new(user.GetShownName(), user.Level, CurrentPlayer.Player.GetActiveLook())
        {
            Power = preset.Power, Rating = user.PVPRating, Rank = user.GetPVPRank(),
            ClanName = clan?.Name ?? "", ClanBadge = ClanBadge.SymbolOf(clan?.Badge),
            Banner = (banner as GameDataIntroBanner)?.GetBannerPath() ?? "",
        });
    }
}

/// <summary>A tab of a kind of which exactly one item is in use: a click previews an item and offers to equip it.</summary>
public abstract class SingleCosmeticPanel<TCell> : BaseCosmeticPanel where TCell : BaseCosmeticItemHolder
{
    protected abstract IEnumerable<BasePlayerCosmetic> Items { get; }
    protected abstract BasePlayerCosmetic? Active { get; }

    public override void OnTabSelected()
    {
        Grid.SetItems<TCell>(Items, NoItems);
        if (Active?.GetItem() is { } item)
            Preview(item);
    }

    public override void OnCellClicked(BaseCosmeticItemHolder cell)
    {
        var item = cell.Owned!;
        if (cell.OfferAction("common/buttons/equip", () => this.SetActivation(item, true), isEnabled: item != Active))
            Preview(cell.Info!);
    }

    protected abstract void Preview(ISeasonPassUIInfo item);
}

/// <summary>The background tab.</summary>
public sealed class CosmeticBackgroundPanel : SingleCosmeticPanel<BackgroundItemHolder>
{
    [Element] Image previewImage = null!;
    [Element] CosmeticCaption caption = null!;

    protected override IEnumerable<BasePlayerCosmetic> Items => CurrentPlayer.Data.Backgrounds;
    protected override BasePlayerCosmetic? Active => CurrentPlayer.Data.GetActiveBackground();

    protected override void Preview(ISeasonPassUIInfo item)
    {
        var background = (GameDataBackground)item;
        previewImage.Sprite = background.GetMainMenuImagePath();
        caption.Show(background, background.LocalizationDesc);
    }
}

/// <summary>The chat bubble tab, with a sample line from the player.</summary>
public sealed class CosmeticChatBubblePanel : SingleCosmeticPanel<ChatBubbleItemHolder>
{
    [Element] InfoMessageItem messageItem = null!;
    [Element] CosmeticCaption caption = null!;

    protected override IEnumerable<BasePlayerCosmetic> Items => CurrentPlayer.Data.ChatBubbles;
    protected override BasePlayerCosmetic? Active => CurrentPlayer.Data.GetActiveChatBubble();

    protected override void Preview(ISeasonPassUIInfo item)
    {
        var chatBubble = (GameDataChatBubble)item;
        var role = ClanSystem.Instance.PlayerClan?.PlayerRole ?? Role.Leader;
        messageItem.SetMessage(chatBubble.ID, CurrentPlayer.Profile.GetShownName(), role,
            "common/cosmetic-item-chat-info/guild-chat-dialog".Get());
        caption.Show(chatBubble, chatBubble.LocalizationDesc);
    }
}
