namespace Quenvar.Lirra.Shop;

public enum ShopPanelType { DailyOffering, Artifacts, Bank, Skin, Character, Promotion, FacialAppearance, Emote }

/// <summary>The frame of the shop: a row of tabs above one panel. A panel is built when its tab is first selected, and then kept.</summary>
public sealed class ShopDialog : LirraDialog
{
    const string JapanRegion = "jp";

    [Element] SceneObject tabPanel = null!;
    [Element] SceneObject contentPanel = null!;
    [Element] ShopSubMenu shopSubMenu = null!;
    [Element] Button japanLegalNoteButton = null!;

    readonly Dictionary<ShopPanelType, BaseShopPanel> panels = [];
    ShopTabToggle[] tabs = [];
    BaseShopPanel? selectingPanel;
    (ShopPanelType Tab, int? SubMenu) opening = (ShopPanelType.Promotion, null);
    string? previousScreen, currentScreen;

    [Element] public TopBar TopBar { get; private set; } = null!;
    public bool IsInitialized { get; private set; }
    public ShopPanelType CurrentPanelType { get; private set; }
    public override TutorialScreen? TutorialScreen => Data.TutorialScreen.ShopScreen;

    public BaseShopPanel? GetCurrentPanel() => selectingPanel;
    public ShopTabToggle GetTabToggle(ShopPanelType type) => tabs.First(tab => tab.Type == type);
    public Toggle? GetSubMenuToggle(int index) => shopSubMenu.GetToggle(index);

    /// <summary>Before the dialog has appeared this chooses the tab that it opens on. The shown panel may ask the player first.</summary>
    /// <param name="subMenu">Null keeps the sub-menu that the panel had.</param>
    public void SelectTab(ShopPanelType type, int? subMenu = null)
    {
        if (!IsInitialized)
        {
            opening = (type, subMenu);
        }
        else if (type != CurrentPanelType)
        {
            InterfaceSounds.Play("TabSwitch");
            GetTabToggle(CurrentPanelType).SetWithoutReport(true);
            selectingPanel!.ConfirmLeave("shop/common/change-tab", () => ShowTab(type, subMenu));
        }
        else if (subMenu is { } index)
        {
            shopSubMenu.ToggleByIndex(index);
        }
    }

    public void LogEventClickShopTab(string buttonName) =>
        LirraAnalyticsShop.Instance.LogShopTabEvent(SessionID, previousScreen, currentScreen!, buttonName);

    protected override void OnWake()
    {
        base.OnWake();
        tabs = [.. tabPanel.GetAllInChildren<ShopTabToggle>(includeInactive: true)];
        foreach (var tab in tabs)
            tab.Clicked += () => SelectTab(tab.Type);
        shopSubMenu.Selected += index =>
        {
            InterfaceSounds.Play("TabSwitch");
            ShowSubMenu(index);
        };
        japanLegalNoteButton.Clicked += () => DialogManager.Show<JapanTransactionConsentDialog>();
    }

    protected override void OnCreated()
    {
        QVLogger.SetColor(LogChannel.InAppPurchase, System.Drawing.Color.Red);
        japanLegalNoteButton.Visible = new[] { CurrentPlayer.Profile.Region, QVLocationService.Instance.GeoData?.CountryCode }
            .Contains(JapanRegion, StringComparer.OrdinalIgnoreCase);
        BeginVisit();
        ShopNotificationManager.Instance.Refresh();
        IsInitialized = true;
        ShowTab(opening.Tab, opening.SubMenu);
    }

    protected override void OnActive() => MainBGMPlayer.PlayBGM(SoundIDs.MainTheme);

    protected override void ConfirmLeave(Action leave)
    {
        if (selectingPanel != null)
            selectingPanel.ConfirmLeave("shop/common/back", leave);
        else
            leave();
    }

    void ShowTab(ShopPanelType type, int? subMenu)
    {
        var tab = GetTabToggle(CurrentPanelType = type);
        tab.SetWithoutReport(true);
        selectingPanel?.Visible = false;
        if (!panels.TryGetValue(type, out selectingPanel))
            selectingPanel = panels[type] = World.Layouts.Build(tab.Panel, contentPanel).Get<BaseShopPanel>()!;
        selectingPanel.Visible = true;
        TopBar.Title = selectingPanel.Title;
        var index = subMenu ?? selectingPanel.SubMenuIndex;
        shopSubMenu.Setup(selectingPanel.SubMenus.Select(one => one.TextKey), index);
        ShowSubMenu(index);
    }

    void ShowSubMenu(int index)
    {
        var name = selectingPanel!.SubMenus.ElementAtOrDefault(index).Name;
        previousScreen = currentScreen;
        currentScreen = name == null ? $"{CurrentPanelType}" : $"{CurrentPanelType}/{name}";
        LirraAnalyticsShop.Instance.LogSwitchTab(SessionID, previousScreen, currentScreen);
        selectingPanel.Select(this, index);
    }
}

/// <summary>The content of one tab of the shop.</summary>
public abstract class BaseShopPanel : Component
{
    [Localized] public string Title { get; set; } = "";
    public int SubMenuIndex { get; private set; }

    /// <summary>The panel's filters: the name of each in analytics, and the key of its text.</summary>
    public virtual IReadOnlyList<(string Name, string TextKey)> SubMenus => [];

    protected ShopDialog ShopDialog { get; private set; } = null!;

    /// <summary>A panel with an unsaved change asks first, with "title" and "description" below <paramref name="textKey"/>.</summary>
    public virtual void ConfirmLeave(string textKey, Action leave) => leave();

    /// <summary>Called when a purchase has gone through.</summary>
    public static void PlaySpendCurrencySound(CurrencyID currency) =>
        InterfaceSounds.Play(currency == CurrencyID.HardCurrency ? "SpendHardCurrency" : "SpendSoftCurrency");

    /// <summary>The tab or one of its sub-menus has been selected.</summary>
    protected abstract void OnSelected();

    internal void Select(ShopDialog dialog, int subMenu)
    {
        ShopDialog = dialog;
        SubMenuIndex = subMenu;
        OnSelected();
    }
}

/// <summary>A tab of the shop, with the number of its new items.</summary>
public sealed class ShopTabToggle : Toggle
{
    [Element] Badge notification = null!;

    public ShopPanelType Type { get; set; }

    /// <summary>The layout of its panel.</summary>
    public string Panel { get; set; } = "";

    protected override void OnWake()
    {
        base.OnWake();
        notification.Count = 0;
    }

    protected override void OnStart()
    {
        Follow(Refresh, ShopNotificationManager.Instance.CountChanged);
        Refresh();
    }

    void Refresh() => notification.Count = ShopNotificationManager.Instance.GetShopNotificationHandlerByType(Type)?.NewItemCount ?? 0;
}

/// <summary>The row of filters below the tabs. Its toggles stay the same objects whichever panel is shown.</summary>
public sealed class ShopSubMenu : Component
{
    Toggle[] toggles = [];
    int current;

    /// <summary>Another sub-menu than the current one was chosen.</summary>
    public event Action<int>? Selected;

    public Toggle? GetToggle(int index) => toggles.ElementAtOrDefault(index);

    /// <summary>Shows one toggle for each key, and reports nothing.</summary>
    public void Setup(IEnumerable<string> textKeys, int selected)
    {
        string[] keys = [.. textKeys];
        foreach (var (index, toggle) in toggles.Index())
        {
            toggle.Visible = index < keys.Length;
            toggle.Text = index < keys.Length ? keys[index].Get() : "";
        }
        GetToggle(current = selected)?.SetWithoutReport(true);
    }

    public void ToggleByIndex(int index)
    {
        if (!Check.That(GetToggle(index) != null, $"Invalid submenu index: {index}") || !toggles[index].Visible || index == current)
            return;
        toggles[current = index].SetWithoutReport(true);
        Selected?.Invoke(index);
    }

    protected override void OnWake()
    {
        toggles = [.. Object.GetAllInChildren<Toggle>(includeInactive: true)];
        foreach (var (index, toggle) in toggles.Index())
            toggle.Clicked += () => ToggleByIndex(index);
    }
}

/// <summary>The notes on payment that players in Japan must be able to read.</summary>
public sealed class JapanTransactionConsentDialog : BaseShopPopup;
