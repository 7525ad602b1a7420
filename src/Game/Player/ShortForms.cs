namespace Quenvar.Lirra.PlayerManagement;

/// <summary>
/// Short forms of the records' methods, which pass the current game data and the server's time.
/// </summary>
public static class ShortForms
{
    static GameData Rules => GameData.Current;
    static DateTime Now => BackendService.Instance.ServerDateTime;

    extension(GameData)
    {
        /// <summary>The current tables. Do not keep them: the server may send others.</summary>
        public static GameData Current => GameAuthentication.Instance.GameData!;
    }

    extension(LirraUser user)
    {
        /// <summary>The player's name, or a default for one who has not chosen any yet.</summary>
        public string GetShownName() => user.Name is { Length: > 0 } name ? name : "tutorial/first-battle/player-name".Get();

        public long GetCurrency(CurrencyID currency) => user.GetCurrency(currency, Rules, Now);
        public int GetTotalEnergy(bool includeExtra = true) => user.GetTotalEnergy(Rules, Now, includeExtra);
        public bool IsMaxEnergy() => user.IsMaxEnergy(Rules, Now);
        public DateTime? GetNextEnergyRegenTime() => user.GetNextEnergyRegenTime(Rules, Now);
        public PVPRank? GetPVPRank() => user.GetPVPRank(Rules);
        public bool IsDailyXPLimit() => user.IsDailyXPLimit(Rules, Now);
        public bool CanRerollQuest() => user.CanRerollQuest(Rules, Now);
        public bool IsSponsorQuestCoolingDown() => user.IsSponsorQuestCoolingDown(Now);
        public bool CanSubmitReferralCode() => user.CanSubmitReferralCode(Rules, Now);
    }

    extension(PVPRank rank)
    {
        /// <summary>The level that alone keeps the player from this rank, in words; null if he has it or his rating is too low.</summary>
        public string? GetMissingLevel() =>
            CurrentPlayer.Profile.PVPRating >= rank.PVPRatingRequire && CurrentPlayer.Profile.Level < rank.PlayerLevelRequire
                ? "pvp-rank-info/level".Format(rank.PlayerLevelRequire) : null;
    }

    extension(IRewardable item)
    {
        public ISeasonPassUIInfo? GetItem() => Rules.GetItem(item.GetRewardType(), item.GetItemGameDataID());
        public string GetItemName() => item.GetItem()?.LocalizationName.Get() ?? "";
    }

    extension(ISeasonPassUIInfo item)
    {
        /// <summary>The path of the item's picture, on the player's body.</summary>
        public string GetItemSprite() => item.GetIconPath(CurrentPlayer.Profile.IsMale());
    }

    extension(CurrencyID currency)
    {
        public GameDataCurrency GetGameData() => Rules.GetGameDataCurrencyByID(currency)!;
    }

    extension(PlayerCard card)
    {
        public GameDataCard GetGameData() => card.GetGameData(Rules)!;
        public GameDataCardLevelByRarity? GetLevelByRarity() => card.GetLevelByRarity(Rules);
        public bool IsMaximumLevel() => card.IsMaximumLevel(Rules);
        public bool IsUpgradable() => card.IsUpgradable(Rules);
        public bool IsReachCollectingLimit() => card.IsReachCollectingLimit(Rules);
    }

    extension(PlayerEquipment equipment)
    {
        public GameDataEquipment GetGameData() => equipment.GetGameData(Rules)!;
        public EquipmentSlotType GetSlotType() => equipment.GetGameData().SlotID;

        /// <summary>The type of a weapon; null for armour.</summary>
        public WeaponType? GetWeaponType() => equipment.GetWeaponType(Rules);
        public GameDataEquipmentLevel? GetEquipmentLevel() => equipment.GetEquipmentLevel(Rules);
        public IEnumerable<GameDataEquipmentPerk> GetPerksGameData() =>
            equipment.PerkFPs.Keys.Select(Rules.GetEquipmentPerkById).OfType<GameDataEquipmentPerk>();

        /// <summary>The description of a perk with its value on this piece.</summary>
        public string GetPerkDescription(GameDataEquipmentPerk perk) =>
            DescriptionProcessor.GetPerkDescription(
                perk, equipment.GetPerkValue(perk.ID), perk.LocalizationDesc.Get(), CurrencyFormat.Culture);
    }

    extension(PlayerEquipmentSkin skin)
    {
        public GameDataEquipment GetGameData() => Rules.GetSkin(skin.CosmeticID)!;
        public EquipmentSlotType GetSlotType() => skin.GetGameData().SlotID;
    }

    extension(PlayerQuest quest)
    {
        public GameDataQuest? GetData() => quest.GetData(Rules);
        public bool IsCompleted() => quest.IsCompleted(Rules);
        public float GetProgress() => quest.GetProgress(Rules);
        public QuestState GetQuestState() => quest.GetQuestState(Rules, Now);
        public TimeSpan GetUnlockDuration() => quest.GetUnlockDuration(Rules, Now);
        public bool IsClaimable() => quest.GetQuestState() == QuestState.Unlocked;
        public TimeSpan GetTotalUnlockTime() => quest.GetTotalUnlockTime(Rules);
        public TimeSpan GetUnlockRemainingTime() => quest.GetUnlockRemainingTime(Rules, Now);
        public TimeSpan GetExpiredRemainingTime() => quest.GetExpiredRemainingTime(Now);
        public bool IsRerollable() => quest.IsRerollable(CurrentPlayer.Profile, Rules, Now);
    }

    extension(PlayerDailyQuest quest)
    {
        public GameDataDailyQuest? GetGameData() => quest.GetGameData(Rules);
        public bool IsCompleted() => quest.IsCompleted(Rules);
    }

    extension(PlayerAchievement achievement)
    {
        public GameDataAchievement? GetAchievementGameData() => achievement.GetAchievementGameData(Rules);
        public bool IsCompleted() => achievement.IsCompleted(Rules);
    }

    extension(PlayerSeasonPassProgression season)
    {
        public int GetCurrentLevelXPRequired() => season.GetCurrentLevelXPRequired(Rules);
        public int GetNextLevelXPRequired() => season.GetNextLevelXPRequired(Rules);
    }

    extension(PlayerSubscription subscription)
    {
        public bool IsValid() => subscription.IsValid(Now);
        public int GetRemainingDay() => subscription.GetRemainingDay(Now);
    }

    extension(PlayerInboxItem message)
    {
        public bool IsAvailable() => message.IsAvailable(Now);

        /// <summary>A clan's message names its sender.</summary>
        public string GetLocalizedMessage() =>
            message.Tag == InboxTag.Clan ? message.Message.Format(message.SenderPlayerName, message.SenderClanName)
            : message.Amount is { } amount ? message.Message.Format(amount.ToChange()) : message.Message.Get();
    }

    extension(PlayerData data)
    {
        /// <summary>The background that the player has chosen for the menus.</summary>
        public GameDataBackground? GetMenuBackground() =>
            Rules.Backgrounds.FirstOrDefault(row => row.ID == data.GetActiveBackground()?.CosmeticID);

        /// <summary>How long until a daily reward can be claimed again; zero when it can.</summary>
        public TimeSpan GetRemainingDailyRewardCooldownTime(DailyRewardType type) =>
            data.GetRemainingDailyRewardCooldownTime(type, Rules, Now);
        public bool IsDailyRewardAvailable(DailyRewardType type) => data.GetRemainingDailyRewardCooldownTime(type) == TimeSpan.Zero;
    }
}
