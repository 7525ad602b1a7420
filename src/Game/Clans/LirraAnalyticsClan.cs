/*
 * Turns what happens in a clan into named analytics events. The public methods give an event name,
 * the clan's ID and, where there is more to tell, a function that lists further fields; the
 * private Log puts the clan's ID in front and passes everything to the base module. The fields are
 * read when that function runs, not when its lambda is created, so the state they describe must be
 * in place when a method is called.
 */
namespace Quenvar.Lirra.Clans;

/// <summary>Reports membership, chat, friendly matches and card donations of the player's clan.</summary>
public sealed class LirraAnalyticsClan : BaseLirraAnalyticsModule<LirraAnalyticsClan>
{
    static string PlayerID => Player.User.PlayerId;

    /// <summary>
    /// The caller must note prevSoftCurrency before the price is taken. The change is the present
    /// balance minus that one, so it is negative after paying: from 5000 down to 4000 gives -1000,
    /// beside a cost of 1000.
    /// </summary>
    public void LogClanCreated(ClanData clan, long prevSoftCurrency, long cost) => Log("clanCreated", clan.ID, () =>
    [
        ("clanLeaderID", PlayerID), ("clanType", clan.Type),
        ("clanRequiredPVPRating", clan.PvpRatingRequired), ("clanCountry", clan.Country), ("prevSoftCurrency", prevSoftCurrency),
        ("softCurrencyChange", Player.User.SoftCurrency - prevSoftCurrency), ("softCurrencyCost", cost),
    ]);

    public void LogJoinClanRequested(string clanID) => Log("clanJoinRequested", clanID);
    public void LogLeaveClan(string clanID) => Log("clanMemberLeave", clanID);
    public void LogClanDeleted(string clanID) => Log("clanDeleted", clanID);
    public void LogAccessChat(string clanID) => Log("clanAccessChat", clanID);
    public void LogLeaveChat(string clanID) => Log("clanLeaveChat", clanID);
    public void LogSendMessage(string clanID) => Log("clanChatMessage", clanID);
    public void LogFriendlyMatchRequested(string clanID) => Log("clanFriendlyMatchRequested", clanID);
    public void LogFriendlyMatchCancelled(string clanID) => Log("clanFriendlyMatchCancelled", clanID);
    public void LogFriendlyMatchTimeout(string clanID) => Log("clanFriendlyMatchTimeout", clanID);
    public void LogGetKicked(string clanID, string kickedPlayer) => Log("clanMemberKicked", clanID, () => [("playerID", kickedPlayer)]);

    public void LogFriendlyMatchAccepted(string clanID, string requesterID) =>
        Log("clanFriendlyMatchAccepted", clanID, () => [("requesterID", requesterID), ("respondentID", PlayerID)]);

    public void LogJoinClanRejected(Clan clan, JoinRequestEvent request) => Log("clanJoinRejected", clan.Data.ID, () =>
        [("clanMemberCount", clan.Members.Count), ("requesterID", request.Member.PlayerID), ("respondentID", PlayerID)]);

    /// <summary>Call it once the clan contains the new member.</summary>
    public void LogJoinClanAccepted(Clan clan, JoinRequestEvent request) => Log("clanJoinAccepted", clan.Data.ID, () =>
    [
        ("requesterID", request.Member.PlayerID), ("respondentID", PlayerID), ("clanMemberCount", clan.Members.Count),
        ("clanLeaderID", clan.Members.First(member => member.Role == Role.Leader).PlayerID), .. CountRoles(clan),
    ]);

    /// <summary>Call it once the member has the new role.</summary>
    public void LogRoleChanged(Clan clan, Role oldRole, Role newRole, string targetPlayerID) => Log("clanRoleChanged", clan.Data.ID, () =>
    [
        ("playerID", targetPlayerID), ("clanOldRole", oldRole.ToString()), ("clanRole", newRole.ToString()),
        ("clanMemberCount", clan.Members.Count), .. CountRoles(clan),
    ]);

    public void LogCardRequested(string clanID, string cardID, int requestedAmount) =>
        Log("clanCardRequested", clanID, () => DescribeRequest(cardID, requestedAmount));

    /// <summary>
    /// The + 1 takes both counts back to before the gift: if 3 cards are still missing in the
    /// reply, 4 is logged. It matches AmountPerClick in DonationManager, so the two must change
    /// together. The full flag is not shifted and tells the state in the reply. The softCurrency
    /// argument is the balance from before sending.
    /// </summary>
    public void LogCardDonated(string clanID, long softCurrency, SendCardDonationResponse result) => Log("clanCardDonated", clanID, () =>
    [
        ("requesterID", result.RequesterClanMemberData.PlayerID), ("cardID", result.DonatedCard.GameDataID),
        ("clanDonateCardRemain", result.RequesterClanMemberData.DonationRequest.GetMissingAmount() + 1),
        ("clanDonorCardDuplicate", result.DonatedCard.Amount + 1),
        ("clanDonateCardFull", result.RequesterClanMemberData.DonationRequest.IsCardRequestComplete()),
        ("softCurrencyChange", result.User!.SoftCurrency - softCurrency),
    ]);

    /// <summary>
    /// Takes the request as it was before the claim emptied it; otherwise the card and the missing
    /// amount would be lost.
    /// </summary>
    public void LogCardDonationTimeout(string clanID, ClanDonationRequest request) => Log("clanCardTimeout", clanID, () =>
        [.. DescribeRequest(request.GameDataCardID, request.CardRequestAmount), ("clanDonateCardRemain", request.GetMissingAmount())]);

    /// <summary>
    /// The card must exist in the game data, because its rarity is read without a null check.
    /// </summary>
    static IEnumerable<Field> DescribeRequest(string cardID, int amount) =>
        [("cardID", cardID), ("cardRarity", GameData.Current.GetGameDataCardById(cardID)!.Rarity),
            ("cardAmount", amount)];

    /// <summary>
    /// The leader is not counted here. The field names are made from the enum names, such as
    /// clanRoleElderCount, so renaming a role renames its field in the events.
    /// </summary>
    static Field[] CountRoles(Clan clan) =>
    [
        .. new[] { Role.Member, Role.Elder, Role.CoLeader }
            .Select(role => ($"clanRole{role}Count", clan.Members.Count(member => member.Role == role))),
    ];

    /// <summary>
    /// Without a function the event carries the clan's ID alone.
    /// </summary>
    static void Log(string eventName, string clanID, Func<IEnumerable<Field>>? read = null) =>
        Log(eventName, () => [("clanID", clanID), .. read?.Invoke() ?? []]);
}
