namespace Quenvar.Lirra.Shop;

/// <summary>A button that shows a price.</summary>
public class ShopBuyButton : Button
{
    public void SetPrice(Price price)
    {
        SetPrice(price.Amount > 0 ? price.Amount.ToText() : "tutorial/free-gacha/free".Get());
        Symbol = price.Currency.Symbol;
        Icon.Visible = price.Amount > 0;
    }

    /// <summary>A text without a currency icon: a store's price, or a word.</summary>
    public void SetPrice(string text) => (Text, Icon.Visible) = (text, false);
}

/// <summary>A cell of a shop panel, with a name and a price.</summary>
public abstract class BaseShopItem : Component
{
    [Element] public ShopBuyButton BuyButton { get; private set; } = null!;
    [Element] protected Label ItemMessage { get; private set; } = null!;
}

/// <summary>The ribbon on an offer; hidden without a text.</summary>
public sealed class ShopTag : Component
{
    [Element] Label tagMessage = null!;

    public void Show(string text) => (tagMessage.Text, Visible) = (text, text != "");
}

/// <summary>A picture from the server, on a background that shows while it is not loaded.</summary>
public sealed class ShopPoster : Component
{
    [Element] RemoteSprite picture = null!;

    public void Show(string url)
    {
        picture.SetSpriteURL(url);
        // An older copy of the picture may show already.
        CoverFrame();
    }

    public void SetGrey(bool isGrey) => Object.GetOrAdd<CanvasGroup>().Grey = isGrey ? 1 : 0;

    protected override void OnWake() => picture.SpriteDownloaded += CoverFrame;

    /// <summary>The picture is used in frames of several shapes: it covers the frame, and is cropped.</summary>
    void CoverFrame()
    {
        if (picture.Get<Image>()?.Picture is BitmapPicture { Image: var image })
        {
            picture.Rect.Envelops = true;
            picture.Rect.Aspect = (float)image.Width / image.Height;
        }
    }
}

/// <summary>A clock and the time that is left, in two units.</summary>
public sealed class ShopCountdown : Component
{
    [Element] Label timerText = null!;
    [Element] CountdownTimer timer = null!;

    public event Action? Finished;

    public void Show(TimeSpan left)
    {
        Visible = true;
        Write(left);
        timer.StartCountdown(left);
    }

    public void Stop()
    {
        timer.Stop();
        Visible = false;
    }

    protected override void OnWake()
    {
        timer.TimeUpdated += Write;
        timer.TimerFinished += () =>
        {
            Write(TimeSpan.Zero);
            Finished?.Invoke();
        };
    }

    void Write(TimeSpan left) => timerText.Text = left.ToText();
}

/// <summary>A row of cells that scrolls sideways; it says so when it is empty, and shows a spinner while it waits.</summary>
public sealed class ShopStrip : Component
{
    [Element] ScrollView scroll = null!;
    [Element] Row cells = null!;
    [Element] Label emptyText = null!;
    [Element] SceneObject loading = null!;

    /// <summary>Shown while there is no cell.</summary>
    [Localized] public string EmptyText { get => emptyText.Text; set => emptyText.Text = value; }

    /// <summary>Builds a cell at the end of the row.</summary>
    public T Add<T>() where T : Component
    {
        loading.SetActive(emptyText.Visible = false);
        return World.Layouts.Build<T>(cells.Object);
    }

    public void Clear(bool isWaiting = false)
    {
        foreach (var cell in cells.Object.Children.ToArray())
        {
            cell.SetActive(false);
            cell.Destroy();
        }
        loading.SetActive(isWaiting);
        emptyText.Visible = !isWaiting;
    }

    public void ScrollToStart() => scroll.Offset = default;
}

/// <summary>A button whose picture tells whether an item is in stock. Only the gallery shows it.</summary>
public sealed class ItemIconButton : Button
{
    public string ItemInStock { get; set; } = "";
    public string ItemOutOfStock { get; set; } = "";

    public void SetButtonSprite(bool purchased) => Symbol = purchased ? ItemOutOfStock : ItemInStock;

    protected override void OnWake()
    {
        Check.That(ItemInStock != "", "ItemInStock sprite cannot be null");
        Check.That(ItemOutOfStock != "", "ItemOutOfStock sprite cannot be null");
        SetButtonSprite(false);
    }
}

/// <summary>A toggle that looks like a button and offers the opposite of its state. Only the gallery shows it.</summary>
public sealed class ActivationToggle : Toggle
{
    public event Action<bool>? ActivationButtonClicked;

    /// <summary>Sets the state without reporting it.</summary>
    public void RefreshButtonStatus(bool isActive)
    {
        SetWithoutReport(isActive);
        (Style, Text) = isActive ? ("secondary", "common/buttons/deactivate".Get()) : ("yours", "common/buttons/activate".Get());
    }

    protected override void OnWake()
    {
        base.OnWake();
        RefreshButtonStatus(IsOn);
        Changed += isOn =>
        {
            RefreshButtonStatus(isOn);
            ActivationButtonClicked?.Invoke(isOn);
        };
    }
}
