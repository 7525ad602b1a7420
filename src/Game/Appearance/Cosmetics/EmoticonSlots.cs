namespace Quenvar.Lirra.Appearance;

/// <summary>The emoticon tab: the strip shows the emoticons that have a slot, the grid all others.</summary>
public sealed class CosmeticEmoticonPanel : BaseCosmeticPanel
{
    [Element] EmoticonSlotPreviewPanel previewPanel = null!;

    public override void OnTabSelected() => Grid.SetItems<EmoticonItemHolder>(
        CurrentPlayer.Data.Emoticons.Where(emoticon => !emoticon.IsActive), "cosmetic-dialog/emoticons/all-placed");

    public override void OnCellClicked(BaseCosmeticItemHolder cell)
    {
        var emoticon = (PlayerEmoticon)cell.Owned!;
        cell.OfferAction("common/buttons/equip",
            () => DialogManager.Show<EmoticonSelectSlotPanel>(dialog => dialog.Init(emoticon, OnTabSelected)));
    }

    protected override void OnWake() => previewPanel.EmoticonClick += slot =>
    {
        if (slot.Emoticon is { } emoticon)
            slot.EmoticonItemHolder.OfferAction("common/buttons/unequip",
                () => this.SetActivation(emoticon, false, succeeded: OnTabSelected));
    };
}

/// <summary>Asks which slot an emoticon goes into. It stays open when the server refuses.</summary>
public sealed class EmoticonSelectSlotPanel : LirraDialog
{
    [Element] EmoticonSlotPreviewPanel slots = null!;
    [Element] Label messageText = null!;
    [Element] Button closeButton = null!;

    public void Init(PlayerEmoticon emoticon, Action placed)
    {
        messageText.Text = "cosmetic-dialog/emoticons/choose-slot-message".Format(emoticon.GetItemName());
        closeButton.Clicked += OnBackButton;
        slots.EmoticonClick += slot => this.SetActivation(emoticon, true, slot.SlotID, () =>
        {
            placed();
            Close();
        });
    }
}

/// <summary>The row of emoticon slots. It follows the player's records.</summary>
public sealed class EmoticonSlotPreviewPanel : Component
{
    EmoticonSlotItem[] slots = [];

    public event Action<EmoticonSlotItem>? EmoticonClick;

    protected override void OnWake()
    {
        slots = [.. Enumerable.Range(0, PlayerEmoticon.SlotCount).Select(_ => World.Layouts.Build<EmoticonSlotItem>(Object))];
        foreach (var (id, slot) in slots.Index())
            slot.Init(id, () => EmoticonClick?.Invoke(slot));
        if (!CurrentPlayer.Exists)
            return;
        Follow(Refresh, CurrentPlayer.Data.CosmeticDataChanged);
        Refresh();
    }

    void Refresh()
    {
        foreach (var slot in slots)
            slot.UpdateSlot(CurrentPlayer.Data.Emoticons.FirstOrDefault(emoticon => emoticon.SlotID == slot.SlotID));
    }
}

/// <summary>One emoticon slot: the cell of its emoticon, or an empty frame with its number.</summary>
public sealed class EmoticonSlotItem : Component
{
    [Element] Button emptySlot = null!;
    [Element] Label numberText = null!;

    [Element] public EmoticonItemHolder EmoticonItemHolder { get; private set; } = null!;
    public int SlotID { get; private set; }
    public PlayerEmoticon? Emoticon { get; private set; }

    public void Init(int slotID, Action clicked)
    {
        SlotID = slotID;
        numberText.Text = $"{slotID + 1}";
        Object.Name = $"slot{slotID}";
        emptySlot.Clicked += clicked;
        EmoticonItemHolder.Clicked += clicked;
    }

    public void UpdateSlot(PlayerEmoticon? emoticon)
    {
        if (emoticon != null && emoticon != Emoticon)
            EmoticonItemHolder.Init(emoticon);
        Emoticon = emoticon;
        EmoticonItemHolder.Visible = emoticon != null;
        emptySlot.Visible = emoticon == null;
    }
}
