/*
 * Keeps a player's daily login records in step with the running campaigns and pays out their days.
 * Sign-in and the calendar request both go through UpdateRecords, which rebuilds the record list,
 * so a new campaign has its record before the reply lists it. A claim looks up the calendar, picks
 * one open day, charges for it if it was missed, and notes the day in the record before granting
 * the reward.
 */
namespace Quenvar.Lirra.Server;

sealed partial class Account
{
    [JsonPropertyName("has_begun_new_player_calendar")] public bool HasBegunNewPlayerCalendar { get; set; }
}

/// <summary>Keeps one record for each running login campaign.</summary>
sealed class LoginCalendars : ServerFeature, IListener<PlayerSignedIn>
{
    public void On(Account player, PlayerSignedIn deed) => UpdateRecords(player);

    public void UpdateRecords(Account player)
    {
        // The query is lazy and reads the new-player flag only when it is enumerated below, so the
        // flag must not be set before Replace has run.
        var begun = GameData.GetUnbegunCampaigns(player.Data, Now).Concat(GameData.DailyLoginCampaigns
            .Where(campaign => campaign.CampaignType == DailyLoginRewardType.NewPlayer && !player.HasBegunNewPlayerCalendar));
        // The list is rebuilt from the calendars, so a record that no longer yields one is
        // dropped.
        player.Data.DailyLoginRewards.Replace(GameData.GetLoginCalendars(player.Data, Now).Select(calendar => calendar.Record)
            .Concat(begun.Select(campaign => new PlayerDailyLoginReward { DailyLoginCampaignId = campaign.Id, CreatedDate = Now })));
        player.HasBegunNewPlayerCalendar = true;
    }
}

sealed class GetDailyLoginCampaignsAction : GameAction<GetDailyLoginCampaignsRequest, GetDailyLoginCampaignsModel>
{
    protected override GetDailyLoginCampaignsModel Answer(GetDailyLoginCampaignsRequest request, Account player)
    {
        Feature<LoginCalendars>().UpdateRecords(player);
        return new() { DailyLoginRewards = [.. player.Data.DailyLoginRewards] };
    }
}

sealed class ClaimDailyLoginRewardAction : GameAction<ClaimDailyLoginRewardRequest, ClaimDailyLoginRewardModel>
{
    protected override ClaimDailyLoginRewardModel Answer(ClaimDailyLoginRewardRequest request, Account player)
    {
        var calendar = GameData.GetLoginCalendars(player.Data, Now).FirstOrDefault(running => running.Campaign.Id == request.CampaignID)
            ?? throw new Refused(ErrorCode.NotFound, "refused/no-event");
        // The day may have ended since the player saw it as today.
        if (request.IsFree && Array.Exists(calendar.Days, one => one.Day == request.Day && one.IsMissed))
            throw new Refused(ErrorCode.BadRequest, "refused/day-over");
        // Either day may be null; it then matches nothing, and the claim is refused.
        var day = new[] { calendar.PendingDay, calendar.ReclaimDay }.FirstOrDefault(open => open?.Day == request.Day)
            ?? throw new Refused(ErrorCode.BadRequest, "refused/nothing-to-claim");
        if (day.IsMissed)
            player.Pay(calendar.Campaign.ReClaimCurrencyType!, calendar.Campaign.ReClaimCurrencyAmount);
        calendar.Record.ClaimedDate = [.. calendar.Record.ClaimedDate, day.Day];
        return Grant(player, [day.RewardData.GetRewardData()], new ClaimDailyLoginRewardModel { DailyLoginRewards = calendar.Record });
    }
}
