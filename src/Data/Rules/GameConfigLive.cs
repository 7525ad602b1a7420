/*
 * Holds tunable numbers, lists and texts read from JSON, for fights, connection checks,
 * matchmaking, clans, sharing, card limits and shop resets. The properties can be set only while
 * the object is being built, so a new value reaches a reader only through a new instance. A key
 * that is absent from the JSON leaves the initial value: zero for a number, an empty array or an
 * empty text. Most members are plain values for other code to read. The two methods at the end
 * answer from them: one searches the combo list, the other picks a card limit by rarity.
 */
namespace Quenvar.Lirra.Data;

/// <summary>
/// The values that may change while the game runs; each change replaces the whole object, so never keep it. A fight takes
/// its own at the start, the same for both sides.
/// </summary>
public sealed record GameConfigLive
{
    [JsonPropertyName("start_stamina"), DecimalText] public FP StaminaStartFP { get; init; }
    [JsonPropertyName("stamina_ratio"), DecimalText] public FP StaminaRatioFP { get; init; }
    [JsonPropertyName("stamina_attack_ratio"), DecimalText] public FP StaminaAttackRatioFP { get; init; }
    [JsonPropertyName("round_duration"), DecimalText] public FP RoundDurationFP { get; init; }
    [JsonPropertyName("overtime_stamina_ratio"), DecimalText] public FP OvertimeStaminaRatioFP { get; init; }
    [JsonPropertyName("default_range"), DecimalText] public FP PlayersDefaultRangeFP { get; init; }
    [JsonPropertyName("max_range"), DecimalText] public FP PlayersMaxRangeFP { get; init; }
    [JsonPropertyName("base_damage_min"), DecimalText] public FP BaseDamageMinFP { get; init; }
    [JsonPropertyName("base_damage_max"), DecimalText] public FP BaseDamageMaxFP { get; init; }
    [JsonPropertyName("knockdown_duration"), DecimalText] public FP KnockdownDuration { get; init; }
    /// <summary>
    /// The JSON keys shorten the weapon to ls, ss and gw, while the properties spell it out, so
    /// search for both forms when you trace one of these three multipliers.
    /// </summary>
    [JsonPropertyName("ls_pushing_speed_multiplier"), DecimalText] public FP LongSwordPushingSpeedMultiplier { get; init; }
    [JsonPropertyName("ss_pushing_speed_multiplier"), DecimalText] public FP SwordAndShieldPushingSpeedMultiplier { get; init; }
    [JsonPropertyName("gw_pushing_speed_multiplier"), DecimalText] public FP GreatWeaponPushingSpeedMultiplier { get; init; }
    /// <summary>
    /// Starts as an empty array and not as null, so IsComboReductionState can search it even when
    /// the key is absent. It then answers false for every reaction. Adding a state here changes
    /// that answer without a change of code.
    /// </summary>
    [JsonPropertyName("combo_reduction_states"), CommaText] public CardGetHitType[] ComboReductionStates { get; init; } = [];

    /// <summary>
    /// Two separate cutoffs of connection quality, this one and the weak one below. Their JSON keys
    /// leave out the words "connection quality".
    /// </summary>
    [JsonPropertyName("quite_weak_threshold")] public int QuiteWeakConnectionQualityThreshold { get; init; }
    [JsonPropertyName("weak_threshold")] public int WeakConnectionQualityThreshold { get; init; }
    [JsonPropertyName("high_latency_timeout")] public int HighLatencyTimeout { get; init; }
    [JsonPropertyName("battle_timeout")] public int BattleTimeout { get; init; }
    [JsonPropertyName("battle_timeout_count")] public int BattleTimeoutCount { get; init; }

    [JsonPropertyName("ai_matchmaking_force_rating")] public long AIMatchmakingForceRating { get; init; }
    /// <summary>
    /// The lower end of a delay whose upper end is the next property. Both are floats, so fractions
    /// can be set, unlike the whole-number limits below.
    /// </summary>
    [JsonPropertyName("ai_matchmaking_chance_match_delay_min")] public float AIMatchmakingChanceMatchDelayMin { get; init; }
    [JsonPropertyName("ai_matchmaking_chance_match_delay_max")] public float AIMatchmakingChanceMatchDelayMax { get; init; }
    [JsonPropertyName("limit_pvp_reward")] public int LimitPVPReward { get; init; }
    [JsonPropertyName("matches_recorded_limit")] public int MatchesRecordedLimit { get; init; }
    [JsonPropertyName("friendly_match_expiration")] public int FriendlyMatchExpiration { get; init; }
    [JsonPropertyName("leaderboard_amount")] public int LeaderboardAmount { get; init; }
    [JsonPropertyName("lobby_room_timeout")] public int LobbyRoomTimeout { get; init; }
    [JsonPropertyName("tournament_leaderboard_amount")] public int TournamentLeaderboardAmount { get; init; }

    [JsonPropertyName("create_clan_price_soft")] public int CreateClanPriceSoft { get; init; }
    [JsonPropertyName("clan_unlock_level")] public int ClanUnlockLevel { get; init; }
    /// <summary>
    /// A double, so a fraction of the unit can be configured, while the other clan values here are
    /// whole numbers.
    /// </summary>
    [JsonPropertyName("join_clan_cooldown")] public double JoinClanCooldown { get; init; }
    [JsonPropertyName("tournament_clan_member_requirement")] public int TournamentClanMemberRequirement { get; init; }
    /// <summary>
    /// The title and the description carry [Text], as localization keys such as
    /// SeasonPassData.LocalizationName do. The redirect below goes without it and is read as a
    /// plain string.
    /// </summary>
    [JsonPropertyName("social_share_title"), Text] public string SocialShareTitle { get; init; } = "";
    [JsonPropertyName("social_share_description"), Text] public string SocialShareDescription { get; init; } = "";
    [JsonPropertyName("social_share_redirect")] public string SocialShareRedirect { get; init; } = "";
    /// <summary>
    /// Two lists, because the inviting player and the referred one are rewarded separately. Each
    /// starts empty, so a loop over an absent list simply grants nothing.
    /// </summary>
    [JsonPropertyName("referral_inviter_reward")] public RewardData[] ReferralInviterRewards { get; init; } = [];
    [JsonPropertyName("referral_reward")] public RewardData[] ReferralRewards { get; init; } = [];
    [JsonPropertyName("referral_invite_limit")] public int ReferralInviteLimit { get; init; }
    [JsonPropertyName("referral_code_enter_deadline")] public int ReferralCodeEnterDeadline { get; init; }

    /// <summary>
    /// The four card limits are handed by position to Pick in GetCardCollectingLimit, in the order
    /// common, uncommon, rare, legendary. As all are ints, swapping two of them there would still
    /// compile and give a rarity the wrong limit. A limit that is absent from the JSON is 0, not
    /// unlimited.
    /// </summary>
    [JsonPropertyName("max_common_card")] public int MaxCommonCard { get; init; }
    [JsonPropertyName("max_uncommon_card")] public int MaxUncommonCard { get; init; }
    [JsonPropertyName("max_rare_card")] public int MaxRareCard { get; init; }
    [JsonPropertyName("max_legendary_card")] public int MaxLegendaryCard { get; init; }
    [JsonPropertyName("reroll_cooldown")] public int RerollCoolDown { get; init; }
    [JsonPropertyName("campaign_energy_refill_price")] public int CampaignEnergyRefillPrice { get; init; }
    /// <summary>
    /// Each of the three shops has a reset price here and a reset attempt count below, tied
    /// together only by their names. The prices are long and the counts int. The daily shop is
    /// "daily_offering" in JSON but DailyOffer in code.
    /// </summary>
    [JsonPropertyName("emote_shop_reset_price")] public long EmoteShopResetPrice { get; init; }
    [JsonPropertyName("skin_shop_reset_price")] public long SkinShopResetPrice { get; init; }
    [JsonPropertyName("daily_offering_reset_price")] public long DailyOfferShopResetPrice { get; init; }
    [JsonPropertyName("emote_shop_reset_attempt")] public int EmoteShopResetAttempt { get; init; }
    [JsonPropertyName("skin_shop_reset_attempt")] public int SkinShopResetAttempt { get; init; }
    [JsonPropertyName("daily_offering_reset_attempt")] public int DailyOfferShopResetAttempt { get; init; }
    [JsonPropertyName("low_rating_popup")] public int LowRatingPopup { get; init; }
    [JsonPropertyName("rate_us_popup_rank")] public int RateUsPopupRank { get; init; }
    [JsonPropertyName("low_graphic_setting_suggestion_fps")] public int LowGraphicSettingSuggestionFPS { get; init; }

    /// <summary>Whether the battle log marks an attack on an opponent in this reaction as a combo. The fight weakens every combo.</summary>
    public bool IsComboReductionState(CardGetHitType? reaction) => ComboReductionStates.Contains(reaction);

    /// <summary>How many copies of one card a player can hold.</summary>
    public int GetCardCollectingLimit(Rarity rarity) => rarity.Pick(MaxCommonCard, MaxUncommonCard, MaxRareCard, MaxLegendaryCard);
}
