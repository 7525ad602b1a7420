namespace Quenvar.Lirra.LootBoxes;

/// <summary>What an ordinary box holds: its guaranteed slots, its random slots and its currencies.</summary>
public sealed class LootBoxInfoDialog : LirraDialog
{
    [Element] Label titleText = null!;
    [Element] Label descriptionText = null!;
    [Element] RewardPicture boxIcon = null!;
    [Element] SceneObject contentRoot = null!;
    [Element] Button closeButton = null!;

    /// <summary>Shows the contents of any box; one with a reward pool lists the rate of each item.</summary>
    public static LirraDialog Show(GameDataLootbox box) => box.RewardPool.HasItems
        ? DialogManager.Show<EventLootBoxInfoPanel>(panel => panel.Init(box))
        : DialogManager.Show<LootBoxInfoDialog>(dialog => dialog.Init(box));

    public void Init(GameDataLootbox box)
    {
        titleText.Text = box.LocalizationName.Get();
        descriptionText.Text = box.LocalizationDesc.Get();
        boxIcon.Show(new(RewardType.LootBox, box.Id));
        closeButton.Clicked += OnBackButton;
        var data = GameData.Current;
        var cards = box.GetRarities(RewardType.Card, data);
        var equipment = box.GetRarities(RewardType.Equipment, data);
        if (box.IsFixedRewardsLootBox)
            AddFixedCards(box);
        else
            AddGuaranteed(RewardType.Card, cards.AsEnumerable().Reverse());
        AddRandom(RewardType.Card, cards, box.RandomRarityCardCount);
        AddGuaranteed(RewardType.Equipment, box.IsFixedRewardsLootBox ? equipment : equipment.AsEnumerable().Reverse());
        AddRandom(RewardType.Equipment, equipment, box.RandomRarityEquipmentCount);
        AddCurrency(RewardType.SoftCurrency, box.GetSoftCurrency());
        AddCurrency(RewardType.HardCurrency, box.GetHardCurrency());
    }

    void AddFixedCards(GameDataLootbox box)
    {
        var cards = from reward in box.GetFixedRewardsData()
                    where reward.Type == LootBoxFixedRewardType.Card
                    let rarity = GameData.Current.GetGameDataCardById(reward.Id)?.Rarity ?? Rarity.Common
                    orderby rarity descending
                    select (rarity, reward.Amount);
        foreach (var (rarity, amount) in cards)
            CreateItem().InitGuaranteed(RewardType.Card, rarity, amount);
    }

    void AddGuaranteed(RewardType type, IEnumerable<LootBoxByRarity> rarities)
    {
        foreach (var slots in rarities)
            for (var i = 0; i < slots.Count; i++)
                CreateItem().InitGuaranteed(type, slots.Rarity, slots.MinAmount);
    }

    void AddRandom(RewardType type, LootBoxByRarity[] rarities, long count)
    {
        for (var i = 0; i < count; i++)
            CreateItem().InitRandom(type, [.. rarities.Where(rarity => rarity.Percent > 0)]);
    }

    void AddCurrency(RewardType type, (long Min, long Max) range)
    {
        if (range.Max > 0)
            CreateItem().InitCurrency(type, range.Min, range.Max);
    }

    LootBoxInfoItem CreateItem() => World.Layouts.Build<LootBoxInfoItem>(contentRoot);
}

/// <summary>One slot of a box. A random one shows each rarity that has a chance, in turn.</summary>
public sealed class LootBoxInfoItem : Component
{
    const string IconPath = "AssetBundles/UI/LootBox/InfoIcons/";
    const float RarityDisplayTime = 3, FadeSeconds = .2f;

    [Element] Image itemIcon = null!;
    [Element] Label titleText = null!;
    [Element] Label descriptionText = null!;
    [Element] Label amountText = null!;
    [Element] Button dropRateButton = null!;
    LootBoxByRarity[] chances = [];

    public void InitGuaranteed(RewardType type, Rarity rarity, long amount)
    {
        ShowKind(type, $"{rarity.RarityLevel}", rarity.Colored(rarity.NameLocalizationKey.Get()));
        descriptionText.Text = "lootbox/info-dialog/guarantee".Get();
        amountText.Text = $"x{amount.ToText()}";
    }

    public void InitRandom(RewardType type, LootBoxByRarity[] chances)
    {
        this.chances = chances;
        ShowKind(type, "Random", "lootbox/info-dialog/reward-random".Get());
        amountText.Text = type == RewardType.Equipment ? "x1" : "";
        dropRateButton.Visible = chances.Length > 0;
        dropRateButton.Clicked += () => DialogManager.Show<LootBoxInfoSubDialog>(dialog => dialog.Init(type, chances));
    }

    public void InitCurrency(RewardType type, long min, long max)
    {
        itemIcon.Sprite = type.Currency!.GetGameData().GetLootBoxCurrencySpritePath();
        titleText.Text = type.NameLocalizationKey.Get();
        descriptionText.Text = min.ToRange(max, separator: " - ");
    }

    void ShowKind(RewardType type, string level, string rarityName)
    {
        var isCard = type == RewardType.Card;
        itemIcon.Sprite = $"{IconPath}{(isCard ? "IconCard" : "IconEquipment")}{level}";
        titleText.Text = $"{(isCard ? "lootbox/info-dialog/reward-card" : "lootbox/info-dialog/reward-equipment").Get()} · {rarityName}";
    }

    protected override void OnStart() => StartRoutine(CycleRarities());

    IEnumerator CycleRarities()
    {
        for (var index = 0; chances.Length > 0; index++)
        {
            var rarity = chances[index % chances.Length].Rarity;
            var percent = chances[index % chances.Length].Percent;
            var chance = GameData.Current.GetLootBoxChanceLevelNameByDropRate(percent).Get();
            descriptionText.Text = $"{rarity.Colored(rarity.NameLocalizationKey.Get())}: {chance}";
            descriptionText.Alpha = 1;
            yield return Wait.RealSeconds(RarityDisplayTime);
            yield return this.Tween(FadeSeconds, Ease.In, done => descriptionText.Alpha = 1 - done);
        }
    }
}

/// <summary>The exact chance of each rarity in a random slot.</summary>
public sealed class LootBoxInfoSubDialog : LirraDialog
{
    [Element] Label header = null!;
    [Element] SceneObject rows = null!;
    [Element] Button closeButton = null!;

    public void Init(RewardType type, IEnumerable<LootBoxByRarity> chances)
    {
        header.Text = (type == RewardType.Card ? "lootbox/info-subdialog/header/card" : "lootbox/info-subdialog/header/equipment").Get();
        closeButton.Clicked += OnBackButton;
        foreach (var (rarity, _, _, _, _, percent) in chances)
            World.Layouts.Build<LootBoxRandomChanceItem>(rows).Init(rarity, rarity.NameLocalizationKey.Get(), 100 * percent);
    }
}

/// <summary>A name and its chance in percent, in the colour of a rarity.</summary>
public sealed class LootBoxRandomChanceItem : Component
{
    [Element] Label rarityName = null!;
    [Element] Label rarityChance = null!;

    public void Init(Rarity rarity, string name, float percent)
    {
        rarityName.Text = rarity.Colored(name);
        rarityChance.Text = rarity.Colored($"{percent.ToString("F2", CurrencyFormat.Culture)}\u00A0%");
    }
}
