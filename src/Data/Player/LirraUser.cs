/*
 * Holds one player's stored state as plain properties, each bound to a JSON name by its attribute,
 * so renaming a property leaves the data format alone while changing the attribute breaks it. The
 * class's rule methods compute energy, cooldowns and limits from these values and a time passed
 * in, so no timer has to update them. Strings start as "" and the rules test for that, not for
 * null. ForOthers copies a chosen list of members, so a new property stays at its default for
 * other players until it is added there.
 */
namespace Quenvar.Lirra.Data;

/// <summary>A player's profile, as the server keeps it.</summary>
public sealed partial class LirraUser
{
    [JsonPropertyName("player_id")] public string PlayerId { get; set; } = "";
    [JsonPropertyName("name")] public string Name { get; set; } = "";
    [JsonPropertyName("hard_currency")] public long HardCurrency { get; set; }
    [JsonPropertyName("soft_currency")] public long SoftCurrency { get; set; }
    [JsonPropertyName("overcharge_currency")] public long OverchargeCurrency { get; set; }
    [JsonPropertyName("xp")] public long XP { get; set; }
    /// <summary>
    /// Selects the row that gives the maximum campaign energy; a level without a row gives a
    /// maximum of 0. Also goes into the PVP rank lookup.
    /// </summary>
    [JsonPropertyName("level")] public int Level { get; set; }

    /// <summary>"ch_gender_m", "ch_gender_f", or "minion", which only the game data may give to a computer opponent.</summary>
    [JsonPropertyName("gender")] public string Gender { get; set; } = "";
    [JsonPropertyName("face_preset")] public string FacePreset { get; set; } = "";
    [JsonPropertyName("hair_color")] public string HairColor { get; set; } = "";
    [JsonPropertyName("eye_color")] public string EyeColor { get; set; } = "";
    [JsonPropertyName("skin_color")] public string SkinColor { get; set; } = "";
    [JsonPropertyName("pvp_rating")] public long PVPRating { get; set; }
    [JsonPropertyName("is_on_buffer_rating")] public bool IsOnBufferRating { get; set; }
    [JsonPropertyName("socialnet_id")] public string SocialnetID { get; set; } = "";

    /// <summary>The linked publisher account; not empty when signed in with one.</summary>
    [JsonPropertyName("publisher_id")] public string PublisherID { get; set; } = "";
    /// <summary>
    /// Start of the reroll cooldown, not its end: the configured hours are added to it. The default
    /// value lies so far back that a first reroll is allowed at once.
    /// </summary>
    [JsonPropertyName("quest_reroll_ts")] public DateTime QuestRerollTimeStamp { get; set; }
    [JsonPropertyName("leave_clan_timestamp")] public DateTime LeaveClanTimeStamp { get; set; }
    [JsonPropertyName("kick_cooldown_expired_ts")] public DateTime? ClanKickTimeStamp { get; set; }
    [JsonPropertyName("fast_forward_limit")] public int FastForwardLimit { get; set; }
    /// <summary>
    /// Index into the game data's inventory slots, clamped to the table's bounds when read.
    /// </summary>
    [JsonPropertyName("inventory_level")] public int InventoryLevel { get; set; }
    [JsonPropertyName("active_preset")] public int ActivePreset { get; set; }
    [JsonPropertyName("preset_validation_failed")] public Dictionary<int, bool> PresetValidationFailedDict { get; set; } = [];
    [JsonPropertyName("blacksmith_npc_xp")] public int BlacksmithNpcXp { get; set; }
    [JsonPropertyName("cardshop_npc_xp")] public int WeaponMasterNpcXp { get; set; }
    [JsonPropertyName("commander_npc_xp")] public int CommanderNpcXp { get; set; }
    [JsonPropertyName("region")] public string Region { get; set; } = "";
    [JsonPropertyName("language_code")] public string LanguageCode { get; set; } = "";
    [JsonPropertyName("character_created")] public bool CharacterCreated { get; set; }
    /// <summary>
    /// When null there is no referral deadline, and the comparison with it is false, so no code can
    /// be submitted.
    /// </summary>
    [JsonPropertyName("created_at")] public DateTime? CreatedDate { get; set; }
    [JsonPropertyName("clan_id")] public string ClanID { get; set; } = "";
    [JsonPropertyName("current_daily_match_number")] public int CurrentDailyMatchCount { get; set; }
    [JsonPropertyName("daily_match_expired_timestamp")] public DateTime DailyMatchExpiredTime { get; set; }

    /// <summary>The server claimed rewards of the season for the player, who has not been told yet.</summary>
    [JsonPropertyName("is_claimed_season_reward")] public bool? IsClaimedSeasonReward { get; set; }
    [JsonPropertyName("claimed_deep_links")] public string[] ClaimedDeepLinks { get; set; } = [];
    [JsonPropertyName("is_tutorial_lootbox_available")] public bool? IsTutorialLootboxAvailable { get; set; }
    [JsonPropertyName("is_ban")] public bool IsBan { get; set; }
    /// <summary>
    /// Counts against the daily limit only before DailyXPGainResetTime; after that, a leftover
    /// value is ignored.
    /// </summary>
    [JsonPropertyName("quest_daily_xp")] public int DailyXPGain { get; set; }
    [JsonPropertyName("quest_daily_xp_reset")] public DateTime DailyXPGainResetTime { get; set; }
    /// <summary>
    /// Null means no cooldown, since a null time never compares as later than now.
    /// </summary>
    [JsonPropertyName("sponsor_quest_cooldown_expired")] public DateTime? SponsorQuestCooldownExpired { get; set; }

    /// <summary>The time from which the campaign's energy regenerates.</summary>
    [JsonPropertyName("energy_start_time")] public DateTime EnergyStartTime { get; set; }
    /// <summary>
    /// Spent only after the regenerated energy runs out: paying 10 with 7 regenerated and 5 extra
    /// leaves 2 here.
    /// </summary>
    [JsonPropertyName("extra_energy")] public int ExtraEnergy { get; set; }
    [JsonPropertyName("referral_code")] public string ReferralCode { get; set; } = "";
    /// <summary>
    /// Must be "" for a referral code to be accepted, so a player can't enter another once this is
    /// set.
    /// </summary>
    [JsonPropertyName("referral_inviter")] public string ReferralInviter { get; set; } = "";
    [JsonPropertyName("rewarded_invitees")] public string[] ReferralInviteeIDs { get; set; } = [];
    [JsonPropertyName("daily_shop_offer_reset_attempt")] public int DailyOfferShopResetAttempt { get; set; }
    [JsonPropertyName("emote_shop_reset_attempt")] public int EmoteShopOfferResetAttempt { get; set; }
    [JsonPropertyName("skin_shop_reset_attempt")] public int SkinShopResetAttempt { get; set; }
    [JsonPropertyName("is_tester")] public bool IsTester { get; set; }
}
