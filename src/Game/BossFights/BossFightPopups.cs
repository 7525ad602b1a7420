using Quenvar.Lirra.ClanEvents;
using Quenvar.Lirra.Clans;

namespace Quenvar.Lirra.BossFights;

/// <summary>Describes a boss and his perks.</summary>
public sealed class BossInfoPanel : LirraModalDialog
{
    const string ValueColor = "#FFE08A";

    [Element] Image bossImage = null!;
    [Element] TournamentTopicItem content = null!;
    [Element] Button closeButton = null!;

    public void SetContent(BossInfo boss)
    {
        var data = boss.AIData!;
        bossImage.Sprite = data.GetBossImagePath();
        content.Title = boss.Equipment.Name.Get();
        content.Message = data.Description.Get();
        content.SetSubContents(
            from perk in GameData.Current.AIPerks
            where data.PerkIDs.Contains(perk.ID)
            let template = perk.LocalizationDesc.Get()
            let description = DescriptionProcessor.GetPerkDescription(perk, template, ValueColor, CurrencyFormat.Culture)
            select $"{perk.LocalizationName.Get()}: {description}");
        closeButton.Clicked += OnBackButton;
    }
}

/// <summary>Sells a full set of attempts, or counts down to midnight when today's recharges are used up.</summary>
public sealed class BossFightRechargePanel : LirraModalDialog
{
    [Element] Label messageText = null!;
    [Element] Label rechargeAttempt = null!;
    [Element] EventTimer rechargeTimer = null!;
    [Element] Button confirmButton = null!;
    [Element] Button closeButton = null!;

    protected override void OnCreated()
    {
        var manager = BossFightManager.Instance;
        var fight = BossFightManager.CurrentEventData!;
        var isLeft = manager.IsRechargeAmountLeft;
        messageText.Text = isLeft ? "boss-fight/recharge/message".Format(fight.MaxBattleAttempt) : "boss-fight/recharge/none-left".Get();
        rechargeAttempt.Text = $"{fight.MaxRechargeAmount - manager.RechargeCount}/{fight.MaxRechargeAmount}";
        confirmButton.Visible = isLeft;
        confirmButton.Text = $"x{fight.RechargePrice}";
        rechargeTimer.Visible = !isLeft && BossFightManager.NextMidnight < fight.EndDate;
        rechargeTimer.CountDown(BossFightManager.NextMidnight, "boss-fight/overview/refresh-in");
        rechargeTimer.Finished += Close;
        closeButton.Clicked += OnBackButton;
        confirmButton.Clicked += () =>
        {
            // Closes first, because too little hard currency opens the shop, which would lie below this popup.
            Close();
            if (LirraDialogHelper.CheckCurrency(Price.Hard(fight.RechargePrice), PurchaseType.RechargeBossFightAttempt))
                manager.SendRechargeRequest();
        };
    }
}

/// <summary>The clan's latest battles against the bosses.</summary>
public sealed class BossBattleLogDialog : LirraDialog
{
    [Element] VirtualList<BossBattleLog> list = null!;
    [Element] Label emptyText = null!;
    [Element] Label description = null!;

    public void Init(BossBattleLog[] logs)
    {
        list.Items = logs;
        emptyText.Visible = logs.Length == 0;
        description.Visible = logs.Length > 0;
    }
}

/// <summary>Who fought which boss, with what, and for how much damage.</summary>
public sealed class BossBattleLogItem : ListRow<BossBattleLog>
{
    [Element] Panel ground = null!;
    [Element] Label time = null!;
    [Element] Label playerName = null!;
    [Element] Icon clanRoleIcon = null!;
    [Element] Label clanRoleName = null!;
    [Element] Icon weaponTypeIcon = null!;
    [Element] Label weaponTypeName = null!;
    [Element] Image bossIcon = null!;
    [Element] Label bossName = null!;
    [Element] Label bossLevel = null!;
    [Element] SceneObject executorMark = null!;
    [Element] Label totalDamage = null!;

    protected override void OnShown(BossBattleLog log)
    {
        var weapon = log.WeaponType;
        var boss = GameData.Current.GetAIEquipmentData(log.AINumber);
        ground.Style = log.PlayerID == CurrentPlayer.Profile.PlayerId ? "rowOwn" : "row";
        time.Text = TimeSpanHelper.TimePassedFormat(BackendService.Instance.ServerDateTime - log.TimeStamp);
        playerName.Text = new LirraUser { Name = log.PlayerName }.GetShownName();
        log.ClanRole.ShowIn(clanRoleIcon, clanRoleName);
        weaponTypeIcon.Symbol = weapon.Symbol;
        weaponTypeName.Text = weapon.NameLocalizationKey.Get();
        weaponTypeIcon.Color = weaponTypeName.Color = World.Screen.Painter.FindColor(weapon.ColorName);
        bossIcon.Sprite = GameData.Current.GetBossDataByAINumber(log.AINumber)?.GetBossImagePath() ?? "";
        bossName.Text = boss?.Name.Get() ?? "";
        bossLevel.Text = "common/misc/level-short".Format(boss?.Level);
        executorMark.SetActive(log.IsExecutor);
        totalDamage.Text = log.TotalDamage.ToText();
    }
}
