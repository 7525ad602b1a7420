using Quenvar.Lirra.ClanEvents;
using Quenvar.Lirra.Clans;
using Quenvar.Lirra.Figures;

namespace Quenvar.Lirra.BossFights;

/// <summary>The first tab of the boss fight: the bosses with their cards, the scores, the player's power and attempts.</summary>
public sealed class BossFightOverviewContent : EventContent
{
    [Element] Icon clanBadge = null!;
    [Element] Label clanName = null!;
    [Element] Icon clanRoleIcon = null!;
    [Element] Label clanRole = null!;
    [Element] Fact clanScore = null!;
    [Element] Fact playerScore = null!;
    [Element] Fact playerPower = null!;
    [Element] PresetWeaponTypeTogglesPanel weaponTabs = null!;
    [Element] Button battleLogButton = null!;
    [Element] SceneObject attempts = null!;
    [Element] Label battleAttempt = null!;
    [Element] EventTimer rechargeTimer = null!;
    [Element] Button rechargeButton = null!;
    [Element] Panel aura = null!;
    [Element] BossFightAvatarRenderer avatarRenderer = null!;
    [Element] Label bossSetName = null!;
    [Element] SceneObject waitPanel = null!;
    [Element] EventTimer waitTimer = null!;
    [Element] SceneObject cards = null!;
    [Element] SceneObject closeEventStatus = null!;
    [Element] EventTimer closeEventText = null!;
    BossStatusItem[] statusItems = [];

    static BossFightManager Manager => BossFightManager.Instance;
    static PresetManager Presets => CurrentPlayer.PresetManager;

    protected override void OnWake()
    {
        statusItems = [.. cards.GetAllInChildren<BossStatusItem>(includeInactive: true)];
        foreach (var card in statusItems)
            card.BattleButtonClicked += EnterBattle;
        weaponTabs.PresetToggleSelected += OnPresetChanged;
        battleLogButton.Clicked += () => this.Ask(new RequestBossBattleLog(),
            reply => DialogManager.Show<BossBattleLogDialog>(dialog => dialog.Init(reply.BossBattleLogs)));
        rechargeButton.Clicked += Recharge;
        waitTimer.Finished += () => Manager.RequestEventInfo();
    }

    public override void Refresh()
    {
        var clan = ClanSystem.Instance.PlayerClan!;
        clanBadge.Symbol = ClanBadge.SymbolOf(clan.Data.Badge);
        clanName.Text = clan.Data.Name;
        clan.PlayerRole?.ShowIn(clanRoleIcon, clanRole);
        clanScore.Value = ClanEventTexts.OrDash(Manager.CurrentClanRecord.ClanScore);
        playerScore.Value = ClanEventTexts.OrDash(Manager.CurrentPlayerRecord.PlayerScore);
        playerPower.Value = Presets.ActivePreset.Power.ToText();
        weaponTabs.RefreshUI();

        var isActive = BossFightManager.IsEventActive;
        ShowBosses(isActive);
        attempts.SetActive(isActive && Manager.CurrentEventInfo != null);
        battleAttempt.Text = $"{Manager.BattleAttempt}/{BossFightManager.CurrentEventData!.MaxBattleAttempt}";
        // The last day is followed by no new attempts.
        if (BossFightManager.NextMidnight < BossFightManager.CurrentEventData.EndDate)
            rechargeTimer.CountDown(BossFightManager.NextMidnight, "boss-fight/overview/refresh-in");
        else
            rechargeTimer.CountDown(BossFightManager.CurrentEventData, GameData.Current.GameConfig.BossFightProcessingTime);
        rechargeButton.Interactable = Manager.BattleAttempt == 0;
        rechargeButton.Style = Manager.BattleAttempt == 0 && Manager.IsRechargeAmountLeft ? "yours" : "secondary";
    }

    void ShowBosses(bool isActive)
    {
        var bosses = Manager.CurrentBossArray;
        var wait = new[] { Manager.RespawnTime, Manager.Cooldown }.Max();
        bool CanBattle(BossInfo boss) => isActive && wait == null && boss.CurrentHP > 0;
        avatarRenderer.Show(bosses, CanBattle);
        aura.Style = $"bossAura{Math.Max(1, bosses.Count)}";
        aura.Visible = bosses.Any(CanBattle);
        foreach (var (index, card) in statusItems.Index())
        {
            card.Visible = isActive && index < bosses.Count;
            if (isActive && index < bosses.Count)
                card.UpdateInfo(bosses[index], CanBattle(bosses[index]));
        }
        bossSetName.Text = Manager.CurrentBossSet?.BossSetName.Get() ?? "";
        closeEventStatus.SetActive(!isActive);
        if (BossFightManager.NextEventData is { } next)
            closeEventText.CountDown(next.StartDate, "boss-fight/overview/next-in");
        else
            closeEventText.Stop("boss-fight/overview/inactive-state".Get());
        waitPanel.SetActive(isActive && wait != null);
        if (wait is { } time)
            waitTimer.CountDown(time,
                time == Manager.RespawnTime ? "tournament/overview-pending/start-in" : "boss-fight/overview/cooldown");
    }

    void OnPresetChanged(WeaponType weapon)
    {
        if (weapon == Presets.ActivePreset.WeaponType)
            return;
        InterfaceSounds.Play("SwitchPreset");
        Presets.ChangePresetByWeaponType(weapon);
        Refresh();
    }

    static void EnterBattle(BossInfo boss)
    {
        if (BossFightManager.Phase != BossFightPhase.Start || Manager.BattleAttempt == 0)
            Recharge();
        else if (PresetDialogHelper.SaveValidBattlePreset())
            Manager.EnterBattle(boss.Id);
    }

    static void Recharge()
    {
        if (BossFightManager.Phase == BossFightPhase.Start)
            DialogManager.Show<BossFightRechargePanel>();
        else if (BossFightManager.Phase == BossFightPhase.Processing)
            EventProcessingDialog.Show(BossFightManager.CurrentEventData!);
    }
}

/// <summary>Shows the bosses of a set side by side, unarmed, each above his card. Each figure is made once.</summary>
public sealed class BossFightAvatarRenderer : AvatarRenderer
{
    /// <summary>Leaves room for sails, antlers and banners.</summary>
    const float FigureScale = .86f;

    readonly Dictionary<int, Avatar> bosses = [];
    readonly HashSet<int> grey = [];

    /// <summary>The distance between two bosses, in metres.</summary>
    public float Pitch { get; set; }

    public void Show(IReadOnlyList<BossInfo> shown, Func<BossInfo, bool> isInColor)
    {
        foreach (var (id, avatar) in bosses)
            avatar.Visible = shown.Any(boss => boss.Id == id);
        grey.Clear();
        foreach (var (index, boss) in shown.Index())
        {
            if (!bosses.TryGetValue(boss.Id, out var avatar))
            {
                bosses[boss.Id] = avatar = GetAvatar($"{boss.Id}");
                avatar.Wear(NamedPictures.LookOf(GameData.Current, boss.AIData!) with { Weapon = null });
                avatar.Placement.LocalScale = new(FigureScale);
                avatar.Play(AnimationState.SkinUI, blend: 0);
            }
            avatar.Placement.LocalPosition = new((index - (shown.Count - 1) / 2f) * Pitch, 0, 0);
            if (!isInColor(boss))
                grey.Add(boss.Id);
        }
    }

    /// <summary>Runs each frame, because a figure's model is built some frames after the request.</summary>
    protected override void OnLateFrame()
    {
        foreach (var (id, avatar) in bosses)
            avatar.Fighter?.Model.Grey = grey.Contains(id) ? 1 : 0;
    }
}

/// <summary>The card of one boss: level, name, health and the battle button.</summary>
public sealed class BossStatusItem : Component
{
    [Element] Label bossLevel = null!;
    [Element] Label bossName = null!;
    [Element] ProgressBar bossHPBar = null!;
    [Element] Label bossRemainHP = null!;
    [Element] Label bossMaxHP = null!;
    [Element] Button infoButton = null!;
    [Element] Button battleButton = null!;
    BossInfo boss = null!;

    public event Action<BossInfo>? BattleButtonClicked;

    protected override void OnWake()
    {
        infoButton.Clicked += () => DialogManager.Show<BossInfoPanel>(panel => panel.SetContent(boss));
        battleButton.Clicked += () => BattleButtonClicked?.Invoke(boss);
    }

    public void UpdateInfo(BossInfo boss, bool canBattle)
    {
        this.boss = boss;
        var equipment = boss.Equipment;
        bossLevel.Text = "common/misc/level-short".Format(equipment.Level);
        bossName.Text = equipment.Name.Get();
        bossHPBar.Value = (float)boss.CurrentHP / equipment.AIHealth;
        bossRemainHP.Text = boss.CurrentHP.ToText();
        bossMaxHP.Text = $"/ {equipment.AIHealth.ToText()}";
        battleButton.Interactable = canBattle;
        (battleButton.Symbol, battleButton.Text) = boss.CurrentHP > 0
            ? ("swords", "mainmenu/dialog/button-battle".Get()) : ("check", "boss-fight/overview/defeated".Get());
    }
}
