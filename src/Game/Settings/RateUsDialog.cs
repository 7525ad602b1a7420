namespace Quenvar.Lirra.SettingsManagement;

/// <summary>Asks for stars: many lead to the store page, few to a comment. It opens by itself at most once on a machine.</summary>
public sealed class RateUsDialog : LirraDialog
{
    [Element] RateUsStarController starController = null!;
    [Element] FeedbackPanel feedbackPanel = null!;
    [Element] Button closeButton = null!;
    [Element] Button storeButton = null!;
    [Element] Button submitButton = null!;

    public static void OpenAppStore() => ServerAddress.OpenPage(GameData.Current.GetPublisherConfig()?.StoreAndroidUrl ?? "");

    protected override void OnCreated()
    {
        closeButton.Clicked += Close;
        storeButton.Clicked += () =>
        {
            Close();
            OpenAppStore();
        };
        submitButton.Clicked += Submit;
        feedbackPanel.Submitted += Submit;
        starController.Changed += Refresh;
        Refresh();
    }

    void Refresh()
    {
        var stars = starController.CurrentStarAmount;
        var minimumStars = GameData.Current.GameConfigLive.LowRatingPopup;
        feedbackPanel.Visible = submitButton.Visible = stars > 0 && stars < minimumStars;
        storeButton.Visible = !submitButton.Visible;
        storeButton.Interactable = stars > 0;
        if (feedbackPanel.Visible)
            feedbackPanel.Focus();
    }

    void Submit() => feedbackPanel.Send(starController.CurrentStarAmount, Close);

    protected override void OnClosed() => SettingsManager.Instance.RateUsState = RateUsPopupState.AlreadyShow;
}

sealed class RateUsAutoOpen() : AutoOpen(order: 120)
{
    public override bool TryOpen()
    {
        if (SettingsManager.Instance.RateUsState != RateUsPopupState.AutoShow)
            return false;
        DialogManager.Show<RateUsDialog>();
        return true;
    }
}

/// <summary>A row of stars, filled up to the one that was clicked.</summary>
public sealed class RateUsStarController : Component
{
    Button[] stars = [];

    public event Action? Changed;

    /// <summary>0 until a star is clicked.</summary>
    public int CurrentStarAmount { get; private set; }

    protected override void OnWake()
    {
        stars = [.. Object.GetAllInChildren<Button>(includeInactive: true)];
        foreach (var (index, star) in stars.Index())
            star.Clicked += () => DisplayStar(index + 1);
        DisplayStar(0);
    }

    public void DisplayStar(int amount)
    {
        CurrentStarAmount = amount;
        foreach (var (index, star) in stars.Index())
            star.Icon.Color = World.Screen.Painter.FindColor(index < amount ? "gold" : "soot500");
        Changed?.Invoke();
    }
}

/// <summary>The comment that goes with a rating, and its counter.</summary>
public sealed class FeedbackPanel : Component
{
    [Element] TextField feedbackInput = null!;
    [Element] Label messageLengthText = null!;

    /// <summary>The enter key was pressed in the comment.</summary>
    public event Action? Submitted;

    static int Limit => GameData.Current.GameConfig.LowRatingCommentLength;

    public void Focus() => feedbackInput.Focus();

    protected override void OnWake()
    {
        feedbackInput.Changed += Count;
        feedbackInput.Submitted += _ => Submitted?.Invoke();
    }

    protected override void OnStart() => Count(feedbackInput.Text);

    void Count(string message)
    {
        messageLengthText.Text = $"{message.Length}/{Limit}";
        messageLengthText.Color = message.Length > Limit ? World.Screen.Painter.FindColor("error") : null;
    }

    /// <param name="thanked">Runs when the player has read the thanks. After a failure the text stays for another try.</param>
    public void Send(int stars, Action thanked)
    {
        if (!SendAppFeedbackRequest.IsValidMessage(feedbackInput.Text, GameData.Current))
        {
            LirraDialogHelper.ShowMessage(
                "setting/feedback-exceed-limit/title".Get(), "setting/feedback-exceed-limit/description".Format(Limit));
            return;
        }
        this.Ask(new SendAppFeedbackRequest(stars, feedbackInput.Text), _ => LirraDialogHelper.ShowMessage(
            "setting/feedback-response-dialog/title".Get(), "setting/feedback-response-dialog/description".Get(), thanked));
    }
}

/// <summary>Asks for a comment whatever the rating is. Only the gallery shows it.</summary>
public sealed class FeedbackDialog : SettingsPopup
{
    [Element] Label descriptionText = null!;
    [Element] RateUsStarController starController = null!;
    [Element] FeedbackPanel feedbackPanel = null!;
    [Element] Button sendButton = null!;

    public void SetDescriptionText(string text) => descriptionText.Text = text;

    protected override void OnCreated()
    {
        base.OnCreated();
        starController.Changed += () => sendButton.Interactable = true;
        sendButton.Clicked += () => feedbackPanel.Send(starController.CurrentStarAmount, Close);
        feedbackPanel.Submitted += () => sendButton.Click();
    }
}

/// <summary>Thanks for a comment, and offers the store page. Only the gallery shows it.</summary>
public sealed class FeedbackResponseDialog : LirraDialog
{
    [Element] Button goButton = null!;
    [Element] Button noThanksButton = null!;

    protected override void OnCreated()
    {
        noThanksButton.Clicked += Close;
        goButton.Clicked += () =>
        {
            Close();
            RateUsDialog.OpenAppStore();
        };
    }
}
