namespace Quenvar.Lirra.LootBoxes;

/// <summary>The contents of a box with a reward pool: the rate of each item, and for an event its countdown.</summary>
public sealed class EventLootBoxInfoPanel : LirraDialog
{
    [Element] RewardPicture boxIcon = null!;
    [Element] Label header = null!;
    [Element] Label description = null!;
    [Element] Label slotsText = null!;
    [Element] CountdownTimer timer = null!;
    [Element] Label timerText = null!;
    [Element] SceneObject leftColumn = null!;
    [Element] SceneObject rightColumn = null!;
    [Element] Button closeButton = null!;

    public static EventLootBoxInfoPanel Show(EventLootBoxData eventData) =>
        DialogManager.Show<EventLootBoxInfoPanel>(panel => panel.Init(eventData));

    public void Init(EventLootBoxData eventData)
    {
        Init(GameData.Current.GetGameDataLootBoxByID(eventData.LootboxID) ?? new());
        header.Text = eventData.Name.Get();
        description.Text = eventData.Description.Get();
        timer.Visible = true;
        timer.TimeUpdated += left =>
            timerText.Text = "common/misc/ends-in-format".Format(TimeFormat.Format(left, TimeFormat.Component.Day, 2));
        timer.StartCountdown(eventData.EndDate);
    }

    public void Init(GameDataLootbox box)
    {
        header.Text = box.LocalizationName.Get();
        description.Text = box.LocalizationDesc.Get();
        slotsText.Text = "lootbox/info-dialog/pool-slots".Format(box.SlotCount);
        boxIcon.Show(new(RewardType.LootBox, box.Id));
        closeButton.Clicked += OnBackButton;
        var pool = box.RewardPool;
        AddGroup("common/misc/equipment".Get(), pool, pool.Equipment, RewardType.Equipment);
        foreach (var weapon in WeaponType.Members!)
            AddGroup("lootbox/info-dialog/weapon-cards".Format(weapon.NameLocalizationKey.Get()), pool,
                [.. pool.Cards.Where(item => GameData.Current.GetGameDataCardById(item.ID)?.WeaponType == weapon)], RewardType.Card);
    }

    void AddGroup(string title, EventLootBoxRewardPool pool, EventLootBoxRewardPool.PoolItem[] items, RewardType type)
    {
        if (items.Length == 0)
            return;
        var column = leftColumn.GetAllInChildren<Label>(true).Count <= rightColumn.GetAllInChildren<Label>(true).Count
            ? leftColumn : rightColumn;
        var group = World.Layouts.Build("RewardRateContainer", column);
        group.GetInChildren<Label>(includeInactive: true)!.Text = title;
        var rows = items.Select(item => (Item: item, Reward: new RewardData(type, item.ID)))
            .OrderByDescending(row => row.Reward.GetRarity());
        foreach (var (item, reward) in rows)
            World.Layouts.Build<LootBoxRandomChanceItem>(group).Init(reward.GetRarity() ?? Rarity.Common,
                type == RewardType.Card ? $"{reward.GetName()} x{item.Amount}" : reward.GetName(), pool.GetPercentage(item));
    }
}
