namespace Quenvar.Lirra.Dialogs;

/// <summary>A message or question with one or two buttons and an optional price.</summary>
public class CommonModalDialog : LirraModalDialog
{
    const float AdviserGap = 60;

    [Element] Panel sheet = null!;
    [Element] Label titleText = null!;
    [Element] Label messageText = null!;
    [Element] SceneObject currency = null!;
    [Element] Icon currencyIcon = null!;
    [Element] Label currencyAmount = null!;
    NpcPanel? adviser;
    Action<bool>? answerCallback;

    [Element] public Button YesButton { get; private set; } = null!;

    /// <summary>Hidden in a message without a choice.</summary>
    [Element] public Button NoButton { get; private set; } = null!;

    /// <summary>The back key takes the question back, instead of answering no.</summary>
    public bool CanBeDismissed { get; set; }

    public string OpenSound { get; set; } = "PopupOpen";
    public string CloseSound { get; set; } = "PopupClose";

    /// <summary>The callback runs after the popup has closed.</summary>
    public void InitMessage(string title, string message, Action<bool>? answerCallback)
    {
        titleText.Text = title;
        messageText.Text = message;
        this.answerCallback = answerCallback;
        currency.SetActive(false);
    }

    /// <summary>Begins the visit of a popup that asks for hard currency. A yes that the player cannot afford logs no exit.</summary>
    public void BeginPurchaseVisit(string dialogID, long price)
    {
        DialogID = dialogID;
        ExitStatus = DialogExitStatus.CloseButton;
        YesButton.Clicked += () =>
        {
            ExitStatus = DialogExitStatus.Completed;
            if (CurrentPlayer.Profile.HardCurrency < price)
                DropVisit();
        };
        BeginVisit();
    }

    public void SetShowCurrency(long amount, CurrencyID currencyId)
    {
        currencyAmount.Text = amount.ToText();
        currencyIcon.Symbol = currencyId.Symbol;
        currency.SetActive(true);
    }

    /// <summary>Shows the speaker beside the message.</summary>
    public void SetNPCPanel(NPCData? npc, bool showLevel = true)
    {
        if (npc == null && adviser == null)
            return;
        adviser ??= World.Layouts.Build<NpcPanel>(sheet.Object);
        adviser.SetData(npc, showLevel);
        var room = adviser.Rect.Width + AdviserGap;
        adviser.Rect.IgnoreLayout = true;
        adviser.Rect.Shape = adviser.Rect.Shape with
        {
            AnchorMin = Vector2.UnitY, AnchorMax = Vector2.UnitY, Pivot = Vector2.UnitY, Position = new(-room, 0),
        };
        // Centres speaker and message together.
        sheet.Rect.Position = new(npc != null ? room / 2 : 0, 0);
    }

    protected override void OnWake()
    {
        base.OnWake();
        YesButton.Clicked += () => Answer(true);
        NoButton.Clicked += () => Answer(false);
    }

    protected override void OnCreated() => InterfaceSounds.Play(OpenSound);

    protected void Answer(bool isYes)
    {
        InterfaceSounds.Play(CloseSound);
        CloseWithCallback(() => answerCallback?.Invoke(isYes));
    }

    /// <summary>No, or yes where that is the only answer.</summary>
    public override void OnBackButton()
    {
        if (CanBeDismissed)
            base.OnBackButton();
        else if (BackKey.Instance.IsAllowed)
            Answer(!NoButton.Visible);
    }
}
