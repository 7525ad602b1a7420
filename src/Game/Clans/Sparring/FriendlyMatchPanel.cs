namespace Quenvar.Lirra.Clans;

/// <summary>The strip above the chat: the button that posts a challenge, or the pending challenge with its countdown.</summary>
public sealed class FriendlyMatchPanel : Component
{
    [Element] SceneObject requestAvailablePanel = null!;
    [Element] SceneObject requestInProgressPanel = null!;
    [Element] Label playerNameText = null!;
    [Element] Label waitingTimerText = null!;
    [Element] ProgressBar progressBar = null!;
    FriendlyMatch? friendlyMatch;

    [Element] public Button RequestButton { get; private set; } = null!;
    [Element] public Button AcceptChallengeButton { get; private set; } = null!;
    [Element] public Button CancelChallengeButton { get; private set; } = null!;

    protected override void OnWake()
    {
        RequestButton.Clicked += () => friendlyMatch?.RequestMatch();
        AcceptChallengeButton.Clicked += () => friendlyMatch?.AcceptFriendlyMatchRequest();
        CancelChallengeButton.Clicked += () => friendlyMatch?.CancelRequest();
    }

    /// <summary>Draws the model as it is; null hides the strip.</summary>
    public void Show(FriendlyMatch? model)
    {
        friendlyMatch = model;
        Visible = model != null;
        requestAvailablePanel.SetActive(model?.PendingRequest == null);
        requestInProgressPanel.SetActive(model?.PendingRequest != null);
        if (model?.PendingRequest is not { } request)
            return;
        playerNameText.Text = model.HasOwnPendingRequest ? "common/misc/you".Get() : request.OwnerName;
        CancelChallengeButton.Visible = model.HasOwnPendingRequest;
        AcceptChallengeButton.Visible = !model.HasOwnPendingRequest;
        progressBar.Max = GameData.Current.GameConfigLive.FriendlyMatchExpiration;
        OnFrame();
    }

    protected override void OnFrame()
    {
        if (friendlyMatch?.PendingRequest == null)
            return;
        var seconds = Math.Max(0, friendlyMatch.GetRemainingTime().TotalSeconds);
        progressBar.Value = (float)seconds;
        waitingTimerText.Text = TimeFormat.Format(TimeSpan.FromSeconds(Math.Ceiling(seconds)), TimeFormat.Component.Auto);
    }
}
