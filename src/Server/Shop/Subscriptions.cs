namespace Quenvar.Lirra.Server;

sealed partial class Account
{
    /// <summary>When the last message about each subscription was sent.</summary>
    [JsonPropertyName("subscription_mailed_at")] public Dictionary<string, DateTime> SubscriptionMailedAt { get; set; } = [];
}

/// <summary>Starts and extends subscriptions, and announces their end by mail.</summary>
sealed class Subscriptions : ServerFeature
{
    /// <summary>A new subscription pays its first day at once; a running one gets all of the days added.</summary>
    public void Extend(Account player, string subscriptionID, StoreResponseModel reply)
    {
        var package = GameData.GetSubscriptionPackageByID(subscriptionID) ?? throw new Refused(ErrorCode.NotFound);
        if (player.Data.Subscriptions.Find(subscriptionID) is { } running && running.IsValid(Now))
        {
            running.ValidUntil = running.ValidUntil.AddDays(package.DayAmount);
        }
        else
        {
            player.Data.Subscriptions.Put(new PlayerSubscription
            {
                SubscriptionID = subscriptionID, NextClaimDate = Tomorrow, ValidUntil = Today.AddDays(package.DayAmount - 1),
            });
            Grant(player, [RewardData.Of(CurrencyID.HardCurrency, package.DailyHardCurrency)], reply);
        }
        reply.PlayerSubscription = player.Data.Subscriptions.Find(subscriptionID);
    }

    public override void BeginDay(Account player)
    {
        var config = GameData.GameConfig;
        foreach (var subscription in player.Data.Subscriptions)
        {
            var (due, text) = Now >= subscription.End ? (subscription.End, config.InboxIDDailyGemEnded)
                : (subscription.End.AddDays(-config.DailyGemRemainingNotificationTime), config.InboxIDDailyGemRemainingDay);
            if (Now < due || player.SubscriptionMailedAt.GetValueOrDefault(subscription.SubscriptionID) >= due)
                continue;
            player.SubscriptionMailedAt[subscription.SubscriptionID] = Now;
            SendMail(player, new PlayerInboxItem
            {
                Tag = InboxTag.Subscription, Type = InboxItemType.Link, Location = GameLocation.ShopOffer, Message = text,
            });
        }
    }
}

/// <summary>Pays today's hard currency; missed days lapse. A reminder of an earlier day leaves the inbox.</summary>
sealed class ClaimSubscriptionAction : GameAction<ClaimSubscriptionRequest, ClaimSubscriptionModel>
{
    protected override ClaimSubscriptionModel Answer(ClaimSubscriptionRequest request, Account player)
    {
        if (player.Data.Subscriptions.Find(request.SubscriptionID) is not { } subscription || !subscription.IsValid(Now))
            throw new Refused(ErrorCode.NotFound, "subscription/inbox/ended");
        if (subscription.IsClaimable(Now))
        {
            var amount = GameData.GetSubscriptionPackageByID(subscription.SubscriptionID)!.DailyHardCurrency;
            Grant(player, [RewardData.Of(CurrencyID.HardCurrency, amount)], new RewardResponseData());
            subscription.NextClaimDate = Tomorrow;
        }

        var reminder = player.Data.Inbox.FirstOrDefault(message => message.Tag == InboxTag.Subscription && message.StartDate < Today);
        if (reminder != null)
            player.Data.Inbox.Remove(reminder);
        return new() { PlayerSubscription = subscription, User = player.Data.User, RemovedMessage = reminder?.MessageID ?? "" };
    }
}
