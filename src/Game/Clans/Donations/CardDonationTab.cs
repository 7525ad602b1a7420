namespace Quenvar.Lirra.Clans;

/// <summary>The player's own card request, the open requests of the other members, and how many cards the player gave today.</summary>
public sealed class CardDonationTab : Component
{
    const double PauseAfterChange = 1;

    [Element] Label donationLimitText = null!;
    [Element] VirtualList<MemberKey> requestList = null!;
    [Element] Label noRequestsText = null!;
    PlayerClan clan = null!;

    [Element] public PlayerDonationRequestElement PlayerRequest { get; private set; } = null!;

    public void Show(PlayerClan shown)
    {
        clan = shown;
        if (clan.GetCurrentPlayerClanMember() is not { } member)
            return;
        var limit = CurrentPlayer.Profile.GetPVPRank()?.DailyCardDonationLimit ?? 0;
        donationLimitText.Text = $"<color=hpGain>{Math.Max(0, limit - member.RemainingDailyDonation)}</color>/{limit}";
        PlayerRequest.Show(clan, member);
        MemberRow.ShowAll(requestList, clan, clan.DonationManager.GetOpenRequests());
        // A complete request leaves its place to the next one, which must not get the rest of many quick clicks. Until the list's next
        // update, each row still holds the item that it has shown.
        foreach (var row in requestList.Rows.Cast<ClanMemberDonationRequestElement>())
            if (requestList.Items.ElementAtOrDefault(row.Index) != row.Item)
                row.DonateButton.DisabledUntil = Clock.UnscaledTime + PauseAfterChange;
        noRequestsText.Visible = requestList.Items.Count == 0;
    }

    /// <summary>Tells the player when the own request has expired without any cards, and clears it.</summary>
    public void OnTabActivated()
    {
        if (clan.GetCurrentPlayerClanMember() is { } member && member.HasExpiredCardDonationRequest(BackendService.Instance.ServerDateTime)
            && member.DonationRequest.GetTotalCardReceivedAmount() == 0)
            LirraDialogHelper.ShowMessage("clans/donation-request-time-out/header-message".Get(),
                "clans/donation-request-time-out/message".Get(), clan.DonationManager.Claim);
    }
}

/// <summary>How far a card request is: the time that is left, the cards that have arrived, and a bar.</summary>
public sealed class DonationProgress : Component
{
    const float AnimationSeconds = 0.5f;

    [Element] SceneObject expiry = null!;
    [Element] Label expiringTimeText = null!;
    [Element] Label cardReceivedAmountText = null!;
    [Element] ProgressBar progressBar = null!;
    (string PlayerID, DateTime Time, int Received) shown;

    public void Show(ClanMemberData requester)
    {
        var request = requester.DonationRequest;
        var received = request.GetTotalCardReceivedAmount();
        expiry.SetActive(requester.CanReceiveCards(BackendService.Instance.ServerDateTime));
        expiringTimeText.Text = $"{"clans/base-donation-request-element/expire-time-prefix".Get()} {FormatRemainingTime(requester)}";
        cardReceivedAmountText.Text =
            $"{"clans/base-donation-request-element/card-received-prefix".Get()} {received}/{request.CardRequestAmount}";
        progressBar.Style = request.IsCardRequestComplete() ? "progressReady" : "progress";
        progressBar.Max = request.CardRequestAmount;
        var now = (requester.PlayerID, Time: requester.RequestCardTimeStamp, Received: received);
        if (now == shown)
            return;
        var isSameRequest = (now.PlayerID, now.Time) == (shown.PlayerID, shown.Time);
        progressBar.SetValueWithAnimation(isSameRequest ? progressBar.Value : received, received, AnimationSeconds);
        shown = now;
    }

    /// <summary>Until the member's request runs out, which is also when the next one is allowed.</summary>
    public static string FormatRemainingTime(ClanMemberData member) => TimeFormat.Format(
        TimeSpan.FromTicks(Math.Max(0, (member.GetRequestCardExpireTimeStamp() - BackendService.Instance.ServerDateTime).Ticks)));
}

/// <summary>Another member's request, with the button that gives one card.</summary>
public sealed class ClanMemberDonationRequestElement : MemberRow
{
    [Element] RequestedCard card = null!;
    [Element] Label cardNameText = null!;
    [Element] Label cardOwnedAmountText = null!;
    [Element] DonationProgress progress = null!;
    [Element] Label rewardAmountText = null!;

    [Element] public Button DonateButton { get; private set; } = null!;

    DonationManager DonationManager => ((PlayerClan)Clan).DonationManager;

    protected override void OnWake() => DonateButton.Clicked += () => DonationManager.Donate(Item.PlayerID);

    protected override void Show(ClanMemberData member)
    {
        var request = member.DonationRequest;
        if (card.Show(request.GameDataCardID, cardNameText) is not { } data)
            return;
        cardOwnedAmountText.Text = RequestedCard.DescribeOwned(data.ID);
        progress.Show(member);
        rewardAmountText.Text = $"+{GameData.Current.GameConfig.GetDonationRewardAmount(data.Rarity).ToText()}";
        var given = request.GetReceivedCardAmount(CurrentPlayer.Profile.PlayerId);
        DonateButton.Text = $"{"common/buttons/donate".Get()} {given}/{request.GetMaximumAmountPerDonor()}";
        DonateButton.Interactable = DonationManager.CanDonate(member);
    }
}

/// <summary>The card of a request, without interaction.</summary>
public sealed class RequestedCard : Component
{
    [Element] CardHolder cardHolder = null!;

    public static string DescribeOwned(string cardID) =>
        $"{"clans/base-donation-request-element/card-owned-prefix".Get()} {DonationManager.GetOwnedAmount(cardID).ToText()}";

    /// <summary>Also writes the card's name, in the colour of its rarity. Null for an unknown card.</summary>
    public GameDataCard? Show(string cardID, Label nameText)
    {
        if (GameData.Current.GetGameDataCardById(cardID) is not { } card)
            return null;
        if (cardHolder.DataCard != card)
            cardHolder.SetCard(card);
        nameText.Text = card.Rarity.Colored(card.LocalizationName.Get());
        return card;
    }
}

/// <summary>The player's own request: it can be made, it fills or can be claimed, or the next one must wait.</summary>
public sealed class PlayerDonationRequestElement : Component
{
    [Element] Panel pennant = null!;
    [Element] SceneObject requestAvailablePanel = null!;
    [Element] SceneObject requestInProgressPanel = null!;
    [Element] SceneObject requestNotAvailablePanel = null!;
    [Element] RequestedCard card = null!;
    [Element] Label cardNameText = null!;
    [Element] Label cardOwnedAmountText = null!;
    [Element] DonationProgress progress = null!;
    [Element] Label waitingTimerText = null!;
    PlayerClan clan = null!;

    [Element] public Button RequestCardButton { get; private set; } = null!;
    [Element] public Button ClaimButton { get; private set; } = null!;

    protected override void OnWake()
    {
        RequestCardButton.Clicked += () => DialogManager.Show<DonationRequestCardSelectionDialog>(dialog => dialog.Init(clan));
        ClaimButton.Clicked += () => DialogManager.Show<DonationClaimDialog>(dialog => dialog.Init(clan));
    }

    public void Show(PlayerClan shown, ClanMemberData member)
    {
        clan = shown;
        var now = BackendService.Instance.ServerDateTime;
        var cardID = member.DonationRequest.GameDataCardID;
        requestAvailablePanel.SetActive(member.CanRequestCardDonation(now));
        requestInProgressPanel.SetActive(member.HasCardRequest());
        requestNotAvailablePanel.SetActive(!member.HasCardRequest() && !member.CanRequestCardDonation(now));
        ClaimButton.Interactable = member.CanClaimCardRequest(now);
        pennant.State = ClaimButton.Interactable ? ControlState.Selected : ControlState.Normal;
        waitingTimerText.Text = DonationProgress.FormatRemainingTime(member);
        if (!member.HasCardRequest())
            return;
        card.Show(cardID, cardNameText);
        cardOwnedAmountText.Text = RequestedCard.DescribeOwned(cardID);
        progress.Show(member);
    }
}
