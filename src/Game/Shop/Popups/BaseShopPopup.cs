namespace Quenvar.Lirra.Shop;

/// <summary>A sheet over a shop screen. It is a dialog of the normal layer, so that the information of an item can open above it.</summary>
public abstract class BaseShopPopup : LirraDialog
{
    [Element] protected Button CloseButton { get; private set; } = null!;

    protected override void OnWake()
    {
        base.OnWake();
        CloseButton.Clicked += OnCloseButton;
    }

    /// <summary>Runs the answer after the popup has closed. Only the first one counts, since a closing dialog takes no clicks.</summary>
    protected void CloseWithAnswer(Action answer)
    {
        ExitStatus = DialogExitStatus.Completed;
        CloseWithCallback(answer);
    }
}

/// <summary>Asks before a purchase. With two prices the player chooses the currency.</summary>
public sealed class ShopConfirmationPopup : BaseShopPopup
{
    [Element] Label titleText = null!;
    [Element] Label messageText = null!;
    [Element] Image itemIcon = null!;
    [Element] ShopBuyButton secondButton = null!;

    /// <summary>Pays the first price.</summary>
    [Element] public ShopBuyButton YesButton { get; private set; } = null!;

    /// <summary>Asks, checks the balance, and runs <paramref name="buy"/> with the price that the player chose and can pay.</summary>
    public static ShopConfirmationPopup Show(string title, string message, Price[] prices, PurchaseType type, string? productID,
        Action<Price> buy) => DialogManager.Show<ShopConfirmationPopup>(popup =>
        popup.Init(title, message, prices, price =>
        {
            if (LirraDialogHelper.CheckCurrency(price, type, productID))
                buy(price);
        }));

    public void SetItemIcon(string sprite) => (itemIcon.Sprite, itemIcon.Visible) = (sprite, true);

    void Init(string title, string message, Price[] prices, Action<Price> answer)
    {
        Check.That(prices.Length <= 2, "Currency price out of range. Item should not purchasable by more than 2 currency type.");
        titleText.Text = title;
        messageText.Text = message;
        secondButton.Visible = prices.Length > 1;
        foreach (var (button, price) in new[] { YesButton, secondButton }.Zip(prices))
        {
            button.SetPrice(price);
            button.Clicked += () => CloseWithAnswer(() => answer(price));
        }
    }
}
