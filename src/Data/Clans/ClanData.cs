namespace Quenvar.Lirra.Data;

/// <summary>How players get into a clan. <see cref="Any"/> is only a search filter.</summary>
public enum ClanType { Any = -1, Open = 0, Request = 1, Closed = 2 }

/// <summary>A clan as the server sends it.</summary>
[Notes("declines_below_level")]
public sealed record ClanData
{
    [JsonPropertyName("clan_id")] public string ID { get; init; } = "";
    [JsonPropertyName("clan_name")] public string Name { get; init; } = "";
    [JsonPropertyName("clan_description")] public string Description { get; init; } = "";
    [JsonPropertyName("clan_badge")] public ClanBadgeData Badge { get; init; } = new();
    [JsonPropertyName("clan_country")] public string Country { get; init; } = "";
    [JsonPropertyName("clan_pvp_rating_required")] public long PvpRatingRequired { get; init; }
    [JsonPropertyName("clan_type")] public ClanType Type { get; init; }

    /// <summary>The tournament that the clan is registered for; empty when none.</summary>
    [JsonPropertyName("tournament_id")] public string TournamentID { get; init; } = "";

    /// <summary>The tournament that the clan was last unregistered from.</summary>
    [JsonPropertyName("force_ended_tournament_id")] public string ForceEndedTournamentID { get; init; } = "";
    [JsonPropertyName("tournament_won")] public int TournamentWon { get; init; }

    /// <summary>The members at the moment of the reply.</summary>
    [JsonPropertyName("clan_members")] public IReadOnlyList<ClanMemberData> MembersData { get; init; } = [];
}

/// <summary>One member of a clan.</summary>
public sealed record ClanMemberData
{
    public static readonly TimeSpan RequestLifetime = TimeSpan.FromHours(24);

    [JsonPropertyName("clan_id")] public string ClanID { get; init; } = "";
    [JsonPropertyName("player_id")] public string PlayerID { get; init; } = "";
    [JsonPropertyName("is_resident")] public bool IsResident { get; init; }
    [JsonPropertyName("name")] public string PlayerName { get; set; } = "";
    [JsonPropertyName("level")] public int PlayerLevel { get; set; }
    [JsonPropertyName("look")] public PortraitData Look { get; set; } = new();
    [JsonPropertyName("tournament_battle_count")] public int BattlePlayedCount { get; set; }
    [JsonPropertyName("tournament_score")] public int TournamentScore { get; set; }
    [JsonPropertyName("socialnet_id")] public string SocialnetID { get; set; } = "";
    [JsonPropertyName("role")] public Role Role { get; set; } = Role.Member;
    [JsonPropertyName("pvp_rating")] public long PvpRating { get; set; }
    [JsonPropertyName("active_timestamp")] public DateTime ActiveTimeStamp { get; set; }
    [JsonPropertyName("joined_timestamp")] public DateTime JoinTimestamp { get; init; }
    [JsonPropertyName("online")] public bool Online { get; set; }

    /// <summary>When the open card request, or the last one, was made.</summary>
    [JsonPropertyName("request_card_ts")] public DateTime RequestCardTimeStamp { get; set; }
    [JsonPropertyName("remaining_daily_donation")] public long RemainingDailyDonation { get; set; }
    [JsonPropertyName("donation_sent_per_week")] public long DonationSentPerWeek { get; set; }

    /// <summary>Empty while the member asks for no card.</summary>
    [JsonPropertyName("donation_request")] public ClanDonationRequest DonationRequest { get; set; } = new();

    /// <summary>When the request runs out. The next one waits until then, even if this one was claimed earlier.</summary>
    public DateTime GetRequestCardExpireTimeStamp() => RequestCardTimeStamp + RequestLifetime;

    public bool HasCardRequest() => DonationRequest.GameDataCardID != "";
    public bool HasRequestCardInProgress(DateTime now) => HasCardRequest() && now < GetRequestCardExpireTimeStamp();
    public bool HasExpiredCardDonationRequest(DateTime now) => HasCardRequest() && now >= GetRequestCardExpireTimeStamp();
    public bool CanRequestCardDonation(DateTime now) => !HasCardRequest() && now >= GetRequestCardExpireTimeStamp();
    public bool CanClaimCardRequest(DateTime now) => HasCardRequest() && !CanReceiveCards(now);
    public bool CanReceiveCards(DateTime now) => HasRequestCardInProgress(now) && !DonationRequest.IsCardRequestComplete();

    /// <summary>How many cards this member may still give to another one's request, with so many copies of the card.</summary>
    public int GetDonatableAmount(ClanMemberData requester, int copies, DateTime now)
    {
        if (requester.PlayerID == PlayerID || !requester.CanReceiveCards(now))
            return 0;
        var request = requester.DonationRequest;
        var ownShare = request.GetMaximumAmountPerDonor() - request.GetReceivedCardAmount(PlayerID);
        return (int)Math.Min(Math.Min(request.GetMissingAmount(), ownShare), Math.Min(copies, RemainingDailyDonation));
    }
}

/// <summary>The data from which a player's portrait is painted.</summary>
public sealed record PortraitData
{
    [JsonPropertyName("gender")] public string Gender { get; init; } = "";
    [JsonPropertyName("face_preset")] public string FacePreset { get; init; } = "";
    [JsonPropertyName("hair_color")] public string HairColor { get; init; } = "";
    [JsonPropertyName("eye_color")] public string EyeColor { get; init; } = "";
    [JsonPropertyName("skin_color")] public string SkinColor { get; init; } = "";

    /// <summary>Game data ids of the equipment that is worn, and of the skins over it.</summary>
    [JsonPropertyName("equipment")] public string[] EquipmentIDs { get; init; } = [];
    [JsonPropertyName("equipment_skin")] public string[] SkinIDs { get; init; } = [];

    public static PortraitData Of(MatchmakingUserData fighter, GameData data) => new()
    {
        Gender = fighter.GetAvatarGender(data), FacePreset = fighter.User.FacePreset, HairColor = fighter.User.HairColor,
        EyeColor = fighter.User.EyeColor, SkinColor = fighter.User.SkinColor,
        EquipmentIDs = [.. fighter.Equipments.Select(piece => piece.GameDataID)],
        SkinIDs = [.. fighter.GetSkinIDs(data)],
    };
}

/// <summary>A member's request for copies of one card, and the copies received so far.</summary>
public sealed record ClanDonationRequest
{
    [JsonPropertyName("card_code")] public string GameDataCardID { get; init; } = "";
    [JsonPropertyName("card_request_amount")] public int CardRequestAmount { get; init; }

    /// <summary>By the donors' player ids.</summary>
    [JsonPropertyName("received_card")] public Dictionary<string, int> ReceivedCards { get; init; } = [];

    public int GetReceivedCardAmount(string donorID) => ReceivedCards.GetValueOrDefault(donorID);
    public int GetTotalCardReceivedAmount() => ReceivedCards.Values.Sum();
    public int GetMissingAmount() => CardRequestAmount - GetTotalCardReceivedAmount();
    public bool IsCardRequestComplete() => GetMissingAmount() <= 0;

    /// <summary>Half of the request, rounded up.</summary>
    public int GetMaximumAmountPerDonor() => (CardRequestAmount + 1) / 2;
}
