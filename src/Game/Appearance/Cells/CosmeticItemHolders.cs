namespace Quenvar.Lirra.Appearance;

/// <summary>The cell of a menu background, with a tick while it is the one in use.</summary>
public sealed class BackgroundItemHolder : BaseCosmeticItemHolder
{
    public override void RefreshUI()
    {
        base.RefreshUI();
        SetEquippedIcon(!IsReward && Owned != null && Owned == CurrentPlayer.Data.GetActiveBackground());
    }

    protected override bool Accepts(ISeasonPassUIInfo info) => info is GameDataBackground;
}

/// <summary>The cell of a chat bubble, with a tick while it is the one in use.</summary>
public sealed class ChatBubbleItemHolder : BaseCosmeticItemHolder
{
    public override void RefreshUI()
    {
        base.RefreshUI();
        SetEquippedIcon(!IsReward && Owned != null && Owned == CurrentPlayer.Data.GetActiveChatBubble());
    }

    protected override bool Accepts(ISeasonPassUIInfo info) => info is GameDataChatBubble;
}

/// <summary>The cell of an emoticon.</summary>
public sealed class EmoticonItemHolder : BaseCosmeticItemHolder
{
    protected override bool Accepts(ISeasonPassUIInfo info) => info is GameDataEmoticon;
}

/// <summary>The cell of an introduction banner; an owned one has a switch.</summary>
public sealed class IntroBannerItemHolder : BaseCosmeticItemHolder
{
    [Element] CosmeticSwitch activationButton = null!;

    public override void RefreshUI()
    {
        base.RefreshUI();
        activationButton.Show(IsReward ? null : Owned);
    }

    protected override bool Accepts(ISeasonPassUIInfo info) => info is GameDataIntroBanner;
}

/// <summary>The cell of a skin for one slot.</summary>
public sealed class SkinHolder : BaseCosmeticItemHolder
{
    protected override bool Accepts(ISeasonPassUIInfo info) => info is GameDataEquipment;
}
