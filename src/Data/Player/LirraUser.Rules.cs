namespace Quenvar.Lirra.Data;

// What follows from the profile, the game's rules and the server's time.
public sealed partial class LirraUser
{
    public bool IsMale() => Gender == Data.Gender.Male;
    public bool IsSocialLoggedIn() => PublisherID != "";

    /// <summary>A copy with only those members that other players may see.</summary>
    public LirraUser ForOthers() => new()
    {
        PlayerId = PlayerId, Name = Name, XP = XP, Level = Level, PVPRating = PVPRating, IsOnBufferRating = IsOnBufferRating,
        Gender = Gender, FacePreset = FacePreset, HairColor = HairColor, EyeColor = EyeColor, SkinColor = SkinColor,
        CharacterCreated = CharacterCreated, ActivePreset = ActivePreset, Region = Region, ClanID = ClanID,
    };

    /// <summary>Gives him any face and colours of his gender.</summary>
    public void DrawFace(GameData data, Random chance)
    {
        FacePreset = Draw(CharacterCustomizationSlot.FacePreset);
        HairColor = Draw(CharacterCustomizationSlot.HairColor);
        EyeColor = Draw(CharacterCustomizationSlot.EyeColor);
        SkinColor = Draw(CharacterCustomizationSlot.SkinColor);

        string Draw(CharacterCustomizationSlot slot) => chance.GetItems<GameDataCharacterCustomization>([.. data.CharacterCustomizations
            .Where(choice => choice.PresetSlot == slot && !(IsMale() ? choice.IsForFemale : choice.IsForMale))], 1)[0].PresetID;
    }

    public PVPRank? GetPVPRank(GameData data) => data.GetPVPRankByRatingAndLevel(PVPRating, Level, IsOnBufferRating);

    public long GetCurrency(CurrencyID currency, GameData data, DateTime now) =>
        currency == CurrencyID.SoftCurrency ? SoftCurrency
        : currency == CurrencyID.HardCurrency ? HardCurrency
        : currency == CurrencyID.OverchargeCurrency ? OverchargeCurrency
        : GetTotalEnergy(data, now);

    /// <summary>Adds an amount, or subtracts a negative one. Energy is added to the extra energy, which has no maximum.</summary>
    public void AddCurrency(CurrencyID currency, long amount)
    {
        if (currency == CurrencyID.SoftCurrency)
            SoftCurrency += amount;
        else if (currency == CurrencyID.HardCurrency)
            HardCurrency += amount;
        else if (currency == CurrencyID.OverchargeCurrency)
            OverchargeCurrency += amount;
        else
            ExtraEnergy += (int)amount;
    }

    /// <summary>The campaign's energy: what has regenerated, up to the level's maximum, and the extra energy.</summary>
    public int GetTotalEnergy(GameData data, DateTime now, bool includeExtra = true) =>
        (int)Math.Clamp(GetEnergySteps(data, now) * data.GameConfig.CampaignEnergyRegenAmount, 0, GetMaxEnergy(data))
        + (includeExtra ? ExtraEnergy : 0);

    /// <summary>Spends energy, first the part that regenerates. False if there is not enough.</summary>
    public bool SpendEnergy(int amount, GameData data, DateTime now)
    {
        var regenerated = Math.Min(amount, GetTotalEnergy(data, now, includeExtra: false));
        if (regenerated + ExtraEnergy < amount)
            return false;
        ExtraEnergy -= amount - regenerated;
        var full = now - GetRegenTime(GetMaxEnergy(data));
        EnergyStartTime = (EnergyStartTime > full ? EnergyStartTime : full) + GetRegenTime(regenerated);
        return true;

        TimeSpan GetRegenTime(int energy) =>
            TimeSpan.FromMinutes((double)energy * data.GameConfig.CampaignEnergyRegenInterval
                / Math.Max(1, data.GameConfig.CampaignEnergyRegenAmount));
    }

    public bool IsMaxEnergy(GameData data, DateTime now) => GetTotalEnergy(data, now) >= GetMaxEnergy(data);

    /// <summary>When the next energy regenerates; null at the maximum.</summary>
    public DateTime? GetNextEnergyRegenTime(GameData data, DateTime now) => IsMaxEnergy(data, now)
        ? null : EnergyStartTime.AddMinutes((GetEnergySteps(data, now) + 1) * data.GameConfig.CampaignEnergyRegenInterval);

    public int GetMaxEnergy(GameData data) => data.GetPlayerLevelByLevel(Level)?.MaxCampaignEnergy ?? 0;

    long GetEnergySteps(GameData data, DateTime now) =>
        Math.Max(0, (long)(now - EnergyStartTime).TotalMinutes) / Math.Max(1, data.GameConfig.CampaignEnergyRegenInterval);

    /// <summary>Quests have given all the experience of this day.</summary>
    public bool IsDailyXPLimit(GameData data, DateTime now) =>
        now < DailyXPGainResetTime && DailyXPGain >= data.GameConfig.QuestDailyXPLimit;

    public DateTime GetQuestRerollTime(GameData data) => QuestRerollTimeStamp.AddHours(data.GameConfigLive.RerollCoolDown);
    public bool CanRerollQuest(GameData data, DateTime now) => now >= GetQuestRerollTime(data);
    public bool IsSponsorQuestCoolingDown(DateTime now) => SponsorQuestCooldownExpired > now;

    /// <summary>The time until which a new player may enter a referral code.</summary>
    public DateTime? GetReferralEndDate(GameData data) => CreatedDate?.AddHours(data.GameConfigLive.ReferralCodeEnterDeadline);
    public bool CanSubmitReferralCode(GameData data, DateTime now) => ReferralInviter == "" && GetReferralEndDate(data) >= now;
}
