namespace Quenvar.Lirra.Data;

/// <summary>Asks which coupons are on offer.</summary>
public sealed class GetSponsorQuestCoupons(string language) : GameRequest<GetSponsorQuestCouponsResponse>("get_sponsor_quests")
{
    [Parameter("language")] public string Language => language;
}

/// <summary>Carries the user too: a coupon that has expired starts the cool-down.</summary>
public sealed class GetSponsorQuestCouponsResponse : PlayerResponse
{
    [JsonPropertyName("coupon_data")] public SponsorCouponData[] CouponsData { get; init; } = [];
}

/// <summary>Chooses one offered coupon, turns down others, or both.</summary>
public sealed class SelectSponsorQuest(string language, string? selectedCouponToken, string? selectedDeal, string[]? revokedCouponTokens)
    : GameRequest<SelectSponsorQuestResponse>("select_sponsor_quest")
{
    [Parameter("language")] public string Language => language;
    [Parameter("select_contract_token")] public string? SelectedCouponToken => selectedCouponToken;
    [Parameter("deal")] public string? SelectedDeal => selectedDeal;
    [Parameter("revoke_contract_tokens")] public string[]? RevokedCouponTokens => revokedCouponTokens is [] ? null : revokedCouponTokens;
}

public sealed class SelectSponsorQuestResponse : PlayerResponse
{
    [JsonPropertyName("sponsor_quest"), UpdatesPlayer] public PlayerQuest? SponsorQuest { get; init; }
}

public sealed class ClaimSponsorQuest(string questDbID) : GameRequest<ClaimSponsorQuestResponse>("claim_sponsor_quest"), IPlayerChange
{
    /// <summary>The coupon has expired or was claimed already.</summary>
    public const ErrorCode InvalidCouponToken = (ErrorCode)8100;

    [Parameter("quest_db_id")] public string QuestDbID => questDbID;

    public void Apply(PlayerData player) => player.Quests.Remove(QuestDbID);
}

public sealed class ClaimSponsorQuestResponse : PlayerResponse
{
    /// <summary>The page of the player's vouchers, relative to the server.</summary>
    [JsonPropertyName("deeplink_url")] public string DeeplinkURL { get; init; } = "";
    [JsonPropertyName("unlock_background"), UpdatesPlayer] public PlayerBackground? UnlockBackground { get; init; }
}

public sealed class GetCouponDeeplinkRequest() : GameRequest<GetCouponDeeplinkResponse>("get_coupon_deeplink");

public sealed class GetCouponDeeplinkResponse : ResponseData
{
    /// <summary>The page of the player's vouchers, relative to the server.</summary>
    [JsonPropertyName("deeplink")] public string DeeplinkURL { get; init; } = "";
}

public sealed partial class PlayerData
{
    /// <summary>Removes a sponsor quest that ended at this time. The next voucher can be chosen after a cooldown.</summary>
    public void EndSponsorQuest(PlayerQuest quest, DateTime time, GameConfig config)
    {
        Quests.Remove(quest);
        User.SponsorQuestCooldownExpired = time.AddHours(config.SponsorQuestCooldown);
    }

    /// <summary>Ends the sponsor quest if its time has run out. Game and server do so by themselves.</summary>
    public void EndExpiredSponsorQuest(GameConfig config, DateTime now)
    {
        if (Quests.FirstOrDefault(quest => quest.CouponData?.ExpiredTime <= now) is { } expired)
            EndSponsorQuest(expired, expired.CouponData!.ExpiredTime!.Value, config);
    }
}
