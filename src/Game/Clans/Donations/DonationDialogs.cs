/*
 * Takes a card request from choosing the card to claiming what arrived. The selection dialog opens
 * the confirmation, which sends the request through the clan's DonationManager and, once it is
 * answered, closes itself and then the selection dialog through the callback it was given. The
 * claim dialog reads the player's own member record, and its donor rows look up to the dialog for
 * the amounts they show.
 */
namespace Quenvar.Lirra.Clans;

/// <summary>The player's cards that can be asked for: all but the legendary ones.</summary>
public sealed class DonationRequestCardSelectionDialog : ClanLirraDialog
{
    [Element] AllPlayerCardsPanel allPlayerCardsPanel = null!;
    [Element] Button closeButton = null!;

    public void Init(PlayerClan clan)
    {
        closeButton.Clicked += OnBackButton;
        allPlayerCardsPanel.Init(unwantedRarity: Rarity.Legendary);
        // Close is handed on as the callback, so this dialog stays open beneath the confirmation
        // until the request has been answered.
        allPlayerCardsPanel.CardClicked += holder =>
            DialogManager.Show<DonationRequestCardConfirmationDialog>(dialog => dialog.Init(clan, holder.PlayerCard!, Close));
    }
}

/// <summary>Asks once more before the one request of the day is made.</summary>
public sealed class DonationRequestCardConfirmationDialog : ClanLirraDialog
{
    [Element] RequestedCard card = null!;
    [Element] Label cardNameText = null!;
    [Element] Button okButton = null!;
    [Element] Button cancelButton = null!;

    public void Init(PlayerClan clan, PlayerCard wanted, Action requested)
    {
        card.Show(wanted.GameDataID, cardNameText);
        cancelButton.Clicked += OnBackButton;
        okButton.Clicked += () => clan.DonationManager.Request(wanted.GameDataID, () =>
        {
            // The reply arrives later, and the dialog may be gone by then. In that case the
            // callback is skipped too.
            if (!IsAlive)
                return;
            Close();
            requested();
        });
    }
}

/// <summary>What has arrived for the player's request and from whom. Its button claims the cards.</summary>
public sealed class DonationClaimDialog : ClanLirraDialog
{
    [Element] RequestedCard card = null!;
    [Element] Label cardNameText = null!;
    [Element] Label receivedAmountText = null!;
    [Element] SceneObject nextRequest = null!;
    [Element] Label waitingTimerText = null!;
    [Element] VirtualList<MemberKey> donorList = null!;
    [Element] Label noDonorText = null!;
    [Element] Button okButton = null!;
    ClanMemberData requester = null!;

    public void Init(PlayerClan clan)
    {
        // This record is kept for OnFrame and GetDonatedAmount. The player must be a member of the
        // clan here, because the record is read at once.
        requester = clan.GetCurrentPlayerClanMember()!;
        var request = requester.DonationRequest;
        card.Show(request.GameDataCardID, cardNameText);
        receivedAmountText.Text =
            $"{"clans/common/donation-received".Get()} {request.GetTotalCardReceivedAmount()}/{request.CardRequestAmount}";
        // Biggest gift first. A donor whom GetMemberByID does not find yields null, which OfType
        // drops, so that gift has no row.
        MemberRow.ShowAll(donorList, clan,
            request.ReceivedCards.OrderByDescending(gift => gift.Value).Select(gift => clan.GetMemberByID(gift.Key))
                .OfType<ClanMemberData>());
        noDonorText.Visible = donorList.Items.Count == 0;
        okButton.Clicked += () =>
        {
            Close();
            clan.DonationManager.Claim();
        };
    }

    internal int GetDonatedAmount(string donorID) => requester.DonationRequest.GetReceivedCardAmount(donorID);

    protected override void OnFrame()
    {
        nextRequest.SetActive(requester.HasRequestCardInProgress(BackendService.Instance.ServerDateTime));
        waitingTimerText.Text = DonationProgress.FormatRemainingTime(requester);
    }
}

/// <summary>One donor of the claim dialog.</summary>
public sealed class CardDonorElement : MemberRow
{
    [Element] Label levelNumberText = null!;
    [Element] Label donateAmountText = null!;
    [Element] Button profileButton = null!;

    protected override void OnWake() => profileButton.Clicked += () => LirraDialogHelper.ShowProfile(Item.PlayerID);

    protected override void Show(ClanMemberData member)
    {
        levelNumberText.Text = member.PlayerLevel.ToText();
        // The row holds a member and not the gift, so the amount comes from the dialog above it: 3
        // cards show as +3.
        donateAmountText.Text = $"+{Object.GetInParents<DonationClaimDialog>()?.GetDonatedAmount(member.PlayerID)}";
    }
}
