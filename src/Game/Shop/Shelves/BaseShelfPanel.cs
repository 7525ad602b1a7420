namespace Quenvar.Lirra.Shop;

/// <summary>How often a shelf has been reset today, how often it may be, and what a reset costs in hard currency.</summary>
public sealed record ShelfResets(int Used, int Limit, long Price)
{
    public int Left => Math.Max(0, Limit - Used);
}

/// <summary>The line above a shelf: the time until it changes, and the paid reset while one is left.</summary>
public sealed class ShelfHeader : Component
{
    [Element] Label resetsText = null!;

    [Element] public ShopCountdown Countdown { get; private set; } = null!;
    [Element] public Button ResetButton { get; private set; } = null!;

    public void ShowResets(ShelfResets resets, bool canBringNew)
    {
        ResetButton.Visible = canBringNew && resets.Left > 0;
        resetsText.Text = !canBringNew ? "refused/nothing-new".Get() : resets.Left > 0
            ? "shop/common/refreshes-left".Format(resets.Left, resets.Limit) : "shop/common/no-refresh-left".Get();
    }
}

/// <summary>A panel whose items the server draws. The list is kept while the shop is open, and fetched again when it ends.</summary>
public abstract class BaseShelfPanel<TShelf>(ShopPanelType type, string resetTitleKey) : BaseShopPanel where TShelf : ShelfModel
{
    [Element] ShelfHeader header = null!;

    DateTime end;

    [Element] protected ShopStrip Strip { get; private set; } = null!;
    protected abstract ShelfResets Resets { get; }

    ShelfNotificationHandler<TShelf> Handler =>
        (ShelfNotificationHandler<TShelf>)ShopNotificationManager.Instance.GetShopNotificationHandlerByType(type)!;

    static DateTime Now => BackendService.Instance.ServerDateTime;

    protected abstract void AddItems(TShelf shelf);

    /// <summary>Whether a reset could bring something that the player lacks.</summary>
    protected virtual bool CanBringNew(TShelf shelf) => true;

    /// <summary>Sends the reset request, whose reply goes to <see cref="ShowReset"/>.</summary>
    protected abstract void SendReset();

    protected override void OnWake()
    {
        header.Countdown.Finished += Fetch;
        header.ResetButton.Clicked += () =>
            DialogManager.Show<ResetShopDialog>(dialog => dialog.Init(resetTitleKey.Get(), Resets, SendReset));
    }

    protected override void OnSelected()
    {
        ShowResets();
        if (end <= Now)
            Fetch();
    }

    void Fetch()
    {
        Strip.Clear(isWaiting: true);
        header.Countdown.Stop();
        this.Ask(Handler.MakeRequest(), Show, failed: () => Strip.Clear());
    }

    protected void ShowReset(TShelf shelf)
    {
        PlaySpendCurrencySound(CurrencyID.HardCurrency);
        Show(shelf);
    }

    void Show(TShelf shelf)
    {
        end = shelf.GetEnd(Now);
        header.Countdown.Show(end - Now);
        Strip.Clear();
        AddItems(shelf);
        Handler.SetShelf(shelf);
        Handler.MarkAllItemsSeen(shelf.GetItemIDs());
        ShowResets();
    }

    void ShowResets() => header.ShowResets(Resets, Handler.Shelf is not { } shelf || CanBringNew(shelf));
}

/// <summary>Asks before a paid reset of a shelf.</summary>
public sealed class ResetShopDialog : BaseShopPopup
{
    [Element] Label header = null!;
    [Element] Label resetAmount = null!;
    [Element] ShopBuyButton confirmButton = null!;

    public void Init(string title, ShelfResets resets, Action confirmed)
    {
        var price = Price.Hard(resets.Price);
        header.Text = title;
        resetAmount.Text = $"{"shop/common/refresh-items-limit".Get()} {resets.Left}/{resets.Limit}";
        confirmButton.SetPrice(price);
        confirmButton.Text = $"x{price.Amount.ToText()}";
        confirmButton.Clicked += () => CloseWithAnswer(() =>
        {
            if (LirraDialogHelper.CheckCurrency(price, PurchaseType.ResetShop))
                confirmed();
        });
    }
}
