namespace Quenvar.Lirra.Server;

sealed partial class Account
{
    /// <summary>
    /// Mends an account that was last used under a clock that was ahead. Everything that it was waiting for has come, and what the player
    /// owns stays.
    /// </summary>
    public void ForgetFuture(DateTime now)
    {
        var user = Data.User;
        user.CreatedDate = Due(user.CreatedDate);
        user.EnergyStartTime = Before(user.EnergyStartTime, now.AddDays(-1));
        user.QuestRerollTimeStamp = Before(user.QuestRerollTimeStamp, default);
        user.LeaveClanTimeStamp = Before(user.LeaveClanTimeStamp, default);
        user.ClanKickTimeStamp = user.SponsorQuestCooldownExpired = null;
        Data.AdsResetTime = now;
        foreach (var claim in Data.DailyRewards)
            claim.ClaimedTimestamp = Before(claim.ClaimedTimestamp, default);
        foreach (var quest in Data.Quests)
            quest.UnlockedTime = Due(quest.UnlockedTime);
        foreach (var subscription in Data.Subscriptions)
            subscription.NextClaimDate = Due(subscription.NextClaimDate);
        foreach (var message in Data.Inbox)
            message.StartDate = Before(message.StartDate, now);
        foreach (var calendar in Data.DailyLoginRewards)
            calendar.CreatedDate = Before(calendar.CreatedDate, now);
        SubscriptionMailedAt.Clear();
        Donations.Forget();
        (DailyShelf, SkinShelf, EmoteShelf, BossFight) = (null, null, null, null);

        DateTime Before(DateTime time, DateTime otherwise) => time > now ? otherwise : time;
        DateTime? Due(DateTime? time) => time > now ? now : time;
    }
}
