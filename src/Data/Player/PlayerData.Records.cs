namespace Quenvar.Lirra.Data;

public sealed partial class PlayerData
{
    [JsonPropertyName("cards")] public PlayerRecords<PlayerCard> Cards { get; set; } = [];
    [JsonPropertyName("equipment")] public PlayerRecords<PlayerEquipment> Equipments { get; set; } = [];
    [JsonPropertyName("equipment_skin")] public PlayerRecords<PlayerEquipmentSkin> EquipmentSkins { get; set; } = [];
    [JsonPropertyName("full_body_skin_set")] public PlayerRecords<PlayerFullBodySkinSet> FullBodySkinSets { get; set; } = [];
    [JsonPropertyName("emote")] public PlayerRecords<PlayerEmote> Emotes { get; set; } = [];
    [JsonPropertyName("bg_image")] public PlayerRecords<PlayerBackground> Backgrounds { get; set; } = [];
    [JsonPropertyName("emoticon")] public PlayerRecords<PlayerEmoticon> Emoticons { get; set; } = [];
    [JsonPropertyName("intro_banner")] public PlayerRecords<PlayerIntroBanner> IntroBanners { get; set; } = [];
    [JsonPropertyName("chat_bubble")] public PlayerRecords<PlayerChatBubble> ChatBubbles { get; set; } = [];
    [JsonPropertyName("loot_boxes")] public PlayerRecords<PlayerLootBox> LootBoxes { get; set; } = [];

    /// <summary>The deck of each preset, as the server knows it.</summary>
    [JsonPropertyName("card_presets")] public Dictionary<int, CardPresetElement[]> CardPresets { get; set; } = [];

    /// <summary>What is worn in each preset, as the server knows it.</summary>
    [JsonPropertyName("presets")] public Dictionary<int, EquipmentPresetElement[]> EquipmentPresets { get; set; } = [];

    /// <summary>The skins that each weapon type is shown with, by its <see cref="WeaponType"/>'s value.</summary>
    [JsonPropertyName("equipment_skin_preset")] public Dictionary<string, string[]> SkinPresets { get; set; } = [];

    /// <summary>The set that covers the whole body, likewise; "" is none.</summary>
    [JsonPropertyName("full_body_skin_set_preset")] public Dictionary<string, string> FullBodySkinPresets { get; set; } = [];

    [JsonPropertyName("quests")] public PlayerRecords<PlayerQuest> Quests { get; set; } = [];
    [JsonPropertyName("daily_quests")] public PlayerRecords<PlayerDailyQuest> DailyQuests { get; set; } = [];
    [JsonPropertyName("achievements")] public PlayerRecords<PlayerAchievement> Achievements { get; set; } = [];
    [JsonPropertyName("player_stats")] public PlayerStatisticsContainer PlayerStats { get; set; } = new();
    [JsonPropertyName("season_pass_progression")] public PlayerSeasonPassProgression SeasonPassProgression
    {
        get;
        set
        {
            field = value;
            SeasonPassProgressionChanged.Raise();
        }
    } = new();
    [JsonPropertyName("inbox_messages")] public PlayerRecords<PlayerInboxItem> Inbox { get; set; } = [];
    [JsonPropertyName("subscriptions")] public PlayerRecords<PlayerSubscription> Subscriptions { get; set; } = [];
    [JsonPropertyName("current_daily_login_reward")] public PlayerRecords<PlayerDailyLoginReward> DailyLoginRewards { get; set; } = [];
    [JsonPropertyName("daily_reward")] public PlayerRecords<PlayerDailyReward> DailyRewards { get; set; } = [];
    [JsonPropertyName("first_offer")] public PlayerRecords<PlayerFirstOfferItem> FirstOfferItems { get; set; } = [];
    [JsonPropertyName("tutorial_checkpoints")] public PlayerRecords<PlayerTutorial> TutorialCheckpoints { get; set; } = [];
    [JsonPropertyName("clan_join_requests")] public PlayerRecords<PlayerClanJoinRequest> ClanJoinRequests { get; set; } = [];
    [JsonPropertyName("completed_chapters")] public PlayerRecords<CompletedChapterData> CompletedChapters { get; set; } = [];

    /// <summary>Those that were declined while the player was away.</summary>
    [JsonIgnore]
    public IEnumerable<PlayerClanJoinRequest> DeclinedClanJoinRequests =>
        ClanJoinRequests.Where(request => request.RequestStatus == JoinRequestStatus.Declined);

    /// <summary>Rewarded videos watched until <see cref="AdsResetTime"/>.</summary>
    [JsonPropertyName("ads_watched")] public int AdsWatched { get; set; }
    [JsonPropertyName("ads_reset_time")] public DateTime AdsResetTime { get; set; }

    [JsonIgnore] public Signal SeasonPassProgressionChanged { get; } = new();

    /// <summary>Raised when the profile or its currencies have changed.</summary>
    [JsonIgnore] public Signal UserDataChanged { get; } = new();
    public void RaiseUserDataChanged() => UserDataChanged.Raise();

    public PlayerEquipment? GetAnyWeaponOfType(WeaponType weapon, GameData data) =>
        Equipments.FirstOrDefault(equipment => equipment.GetWeaponType(data) == weapon);

    /// <summary>How many more pieces of equipment fit; negative when boxes have overfilled the inventory.</summary>
    public int GetInventoryFreeSpace(GameData data) =>
        data.InventorySlots[Math.Clamp(User.InventoryLevel, 0, data.InventorySlots.Length - 1)].InventorySlot - Equipments.Count;

    /// <summary>Whether the player owns a skin or a full-body set.</summary>
    public bool HasSkin(string id) => EquipmentSkins.Has(id) || FullBodySkinSets.Has(id);

    /// <summary>Owning a weapon unlocks the presets of its class.</summary>
    public bool HasWeapon(WeaponType weapon, GameData data) => GetAnyWeaponOfType(weapon, data) != null;

    /// <summary>Adds a granted item to the records of its kind.</summary>
    public void Add(IRewardable item)
    {
        switch (item)
        {
            case PlayerCard card: Cards.Put(card); break;
            case PlayerEquipment equipment: Equipments.Put(equipment); break;
            // The owned record knows its slot and whether it was seen.
            case BasePlayerCosmetic cosmetic when Cosmetics.Any(owned => owned.CosmeticID == cosmetic.CosmeticID): break;
            case PlayerEquipmentSkin skin: EquipmentSkins.Put(skin); break;
            case PlayerFullBodySkinSet set: FullBodySkinSets.Put(set); break;
            case PlayerEmote emote: Emotes.Put(emote); break;
            case PlayerBackground background: Backgrounds.Put(background); break;
            case PlayerEmoticon emoticon: Emoticons.Put(emoticon); break;
            case PlayerIntroBanner banner: IntroBanners.Put(banner); break;
            case PlayerChatBubble bubble: ChatBubbles.Put(bubble); break;
            case PlayerLootBox box: LootBoxes.Put(box); break;
            default: Check.That(false, $"Nobody can own a {item.GetType().Name}"); break;
        }
    }

    /// <summary>Removes items that newer game data no longer has. Boxes stay: their event may come again.</summary>
    public void RemoveUnknown(GameData data)
    {
        Remove(Cards);
        Remove(Equipments);
        Remove(EquipmentSkins);
        Remove(FullBodySkinSets);
        Remove(Backgrounds);
        Remove(ChatBubbles);
        Remove(IntroBanners);
        Remove(Emotes);
        Remove(Emoticons);

        void Remove<T>(PlayerRecords<T> items) where T : PlayerItem
        {
            foreach (var item in items.Where(item => data.GetItem(item.GetRewardType(), item.GetItemGameDataID()) == null).ToArray())
                items.Remove(item);
        }
    }

    /// <summary>How long until a daily reward can be claimed again; zero when it can, and when it never was.</summary>
    public TimeSpan GetRemainingDailyRewardCooldownTime(DailyRewardType type, GameData data, DateTime now)
    {
        var end = (DailyRewards.Find(type.Value)?.ClaimedTimestamp ?? DateTime.MinValue) + type.GetCooldownTime(data);
        return end > now ? end - now : TimeSpan.Zero;
    }

    /// <summary>Whether the player has finished all steps of a tutorial set.</summary>
    public bool IsTutorialSetFinished(TutorialSetType set, GameData data) => data.TutorialCheckpoints
        .Where(step => step.IsActive && step.Set == set)
        .All(step => TutorialCheckpoints.Find(set.Value)?.FinishedCheckpoints.ContainsKey(step.Checkpoint?.Value ?? "") == true);

    public bool IsTutorialFinished(GameData data) =>
        data.TutorialCheckpoints.Select(step => step.Set).OfType<TutorialSetType>().Distinct().All(set => IsTutorialSetFinished(set, data));

    /// <summary>The values by which segments select players.</summary>
    public ParameterValues GetSegmentValues(GameData data) =>
        new(User.PlayerId, User.HardCurrency, User.SoftCurrency, User.PVPRating, User.Level, User.Region, IsTutorialFinished(data));

    /// <summary>No offer for real money was ever used.</summary>
    public bool IsFirstTimeIAPPurchase() =>
        !FirstOfferItems.Any(offer => offer.PurchaseID.StartsWith(StoreReceipt.PackageName, StringComparison.Ordinal));

    /// <summary>The player has never bought the store product or pack with this id.</summary>
    public bool IsFirstTimePurchase(string? purchaseID) => !FirstOfferItems.Has(purchaseID);
}
