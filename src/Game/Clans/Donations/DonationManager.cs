/*
 * Sends the player's card requests, gifts and claims, and puts the resulting member records into
 * the clan. Request and Claim go through ClanSystem's Ask, while Donate sends by itself and guards
 * against overlapping presses with a flag. GetOpenRequests, CanDonate and CanClaim judge from the
 * local records and the server's time; the sending methods do not consult them, so that is up to
 * the caller.
 */
namespace Quenvar.Lirra.Clans;

/// <summary>Requests, donates and claims cards. The clan's member records hold the results.</summary>
public sealed class DonationManager(PlayerClan clan)
{
    const int AmountPerClick = 1;

    bool isDonating;

    static DateTime Now => BackendService.Instance.ServerDateTime;

    public bool CanClaim => clan.GetCurrentPlayerClanMember()?.CanClaimCardRequest(Now) == true;

    /// <summary>The other members whose requests still take cards, newest first.</summary>
    public IEnumerable<ClanMemberData> GetOpenRequests() => clan.Members
        .Where(member => member.PlayerID != CurrentPlayer.Profile.PlayerId && member.CanReceiveCards(Now))
        .OrderByDescending(member => member.RequestCardTimeStamp);

    public static int GetOwnedAmount(string cardID) => CurrentPlayer.Data.Cards.Find(cardID)?.Amount ?? 0;

    /// <summary>
    /// Without a member record for the player the amount is null, and null &gt; 0 is false.
    /// </summary>
    public bool CanDonate(ClanMemberData requester) =>
        CurrentPlayer.CardManager.HaveEnoughCardForDonation(requester.DonationRequest.GameDataCardID)
            && clan.GetCurrentPlayerClanMember()?.GetDonatableAmount(requester, AmountPerClick, Now) > 0;

    public void Request(string cardID, Action requested) => ClanSystem.Instance.Ask(new RequestCardDonation(clan.Data.ID, cardID), reply =>
    {
        var member = reply.RequesterClanMemberData;
        clan.Put(member);
        LirraAnalyticsClan.Instance.LogCardRequested(clan.Data.ID, cardID, member.DonationRequest.CardRequestAmount);
        requested();
    });

    /// <summary>
    /// Gives one card. There is no overlay, because players press many times in a row; a press during the wait is ignored.
    /// </summary>
    public void Donate(string requesterID)
    {
        if (isDonating)
            return;
        isDonating = true;
        // Read before sending, because the analytics subtract it from the balance in the response.
        var softCurrency = CurrentPlayer.Profile.SoftCurrency;
        CurrentPlayer.Send(new SendCardDonation(clan.Data.ID, requesterID, AmountPerClick), response =>
        {
            // Cleared before the result is checked, so that a failed gift does not block the next
            // press.
            isDonating = false;
            if (!response.IsSuccess)
            {
                LirraDialogHelper.ShowResponseError(response, clan.Reload);
                return;
            }
            clan.Put(response.ModelData.DonorClanMemberData, response.ModelData.RequesterClanMemberData);
            LirraAnalyticsClan.Instance.LogCardDonated(clan.Data.ID, softCurrency, response.ModelData);
        });
    }

    public void Claim() => ClanSystem.Instance.Ask(new ClaimDonation(clan.Data.ID), _ =>
    {
        if (clan.GetCurrentPlayerClanMember() is not { } member)
            return;
        if (!member.DonationRequest.IsCardRequestComplete())
            LirraAnalyticsClan.Instance.LogCardDonationTimeout(clan.Data.ID, member.DonationRequest);
        // The reply's content is not used. The request is emptied by storing a copy of the member
        // with a new DonationRequest.
        clan.Put(member with { DonationRequest = new() });
    }, clan.Reload);
}
