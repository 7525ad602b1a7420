/*
 * Shows one kind of cosmetic at a time, with a single grid shared by the preview panels of all
 * tabs. Becoming active or switching tabs shows the panel, which fills the grid, and then reports
 * the tab's new items to the server. Leaving a tab or the dialog clears their marks locally, and
 * the change event brings the badges up to date.
 */
namespace Quenvar.Lirra.Appearance;

/// <summary>The tabs of the cosmetic dialog.</summary>
public enum CosmeticPanelType { Emoticon = 0, Emote = 1, IntroBanner = 2, Background = 4, ChatBubble = 5 }

/// <summary>The tab of one kind of cosmetic.</summary>
public sealed class CosmeticTabToggle : Toggle
{
    public CosmeticPanelType Type { get; set; }

    /// <summary>The layout that previews this kind.</summary>
    public string Panel { get; set; } = "";

    public IEnumerable<BasePlayerCosmetic> Items => Type switch
    {
        CosmeticPanelType.Emoticon => CurrentPlayer.Data.Emoticons,
        CosmeticPanelType.Emote => CurrentPlayer.Data.Emotes,
        CosmeticPanelType.IntroBanner => CurrentPlayer.Data.IntroBanners,
        CosmeticPanelType.Background => CurrentPlayer.Data.Backgrounds,
        _ => CurrentPlayer.Data.ChatBubbles,
    };

    public void UpdateTabNotification() => Object.GetInChildren<Badge>(includeInactive: true)!.Count = Items.Count(item => item.IsNew);
}

/// <summary>The player's cosmetics, a tab for each kind: a preview on the left, the owned items on the right.</summary>
public sealed class CosmeticDialog : LirraDialog
{
    [Element] SceneObject tabPanel = null!;
    [Element] SceneObject content = null!;
    [Element] CosmeticGrid grid = null!;

    readonly Dictionary<CosmeticPanelType, BaseCosmeticPanel> panels = [];
    CosmeticTabToggle[] tabs = [];
    BaseCosmeticPanel? selectingPanel;

    /// <summary>Items that were reported as seen and keep their "new" marks until the player leaves the tab.</summary>
    BasePlayerCosmetic[] marked = [];

    public CosmeticPanelType CurrentPanelType { get; private set; } = CosmeticPanelType.Emote;

    CosmeticTabToggle CurrentTab => tabs.First(tab => tab.Type == CurrentPanelType);

    public static CosmeticDialog Show(bool hasNotification = false) =>
        DialogManager.Show<CosmeticDialog>(dialog => dialog.BeginVisit(hasNotification));

    /// <summary>
    /// A click on the open tab changes nothing, so its marks stay. Otherwise the old marks must go
    /// first, because ReportSeen overwrites the list that ClearNewMarks works through; the type
    /// must be set before ShowPanel and ReportSeen, which both read CurrentTab.
    /// </summary>
    public void OnToggleSelected(CosmeticPanelType type)
    {
        if (type == CurrentPanelType)
            return;
        InterfaceSounds.Play("TabSwitch");
        ClearNewMarks();
        CurrentPanelType = type;
        ShowPanel();
        ReportSeen();
    }

    protected override void OnCreated()
    {
        tabs = [.. tabPanel.GetAllInChildren<CosmeticTabToggle>(includeInactive: true)];
        foreach (var tab in tabs)
            tab.Clicked += () => OnToggleSelected(tab.Type);
        // Clicks go to whichever panel is selected at that moment, so panels need no subscription
        // of their own.
        grid.CellClicked += cell => selectingPanel!.OnCellClicked(cell);
        Follow(UpdateNotifications, CurrentPlayer.Data.CosmeticDataChanged);
        UpdateNotifications();
    }

    // The player may return from the shop with new items.
    protected override void OnActive()
    {
        ShowPanel();
        ReportSeen();
    }

    protected override void OnInactive()
    {
        base.OnInactive();
        ClearNewMarks();
    }

    void ShowPanel()
    {
        CurrentTab.IsOn = true;
        // A panel is built on the first visit to its tab and kept, hidden, for later ones. It
        // needs the grid before OnTabSelected, which fills it.
        if (!panels.TryGetValue(CurrentPanelType, out selectingPanel))
        {
            selectingPanel = panels[CurrentPanelType] = World.Layouts.Build(CurrentTab.Panel, content).Get<BaseCosmeticPanel>()!;
            selectingPanel.Grid = grid;
        }
        foreach (var panel in panels.Values)
            panel.Visible = panel == selectingPanel;
        selectingPanel.OnTabSelected();
    }

    void UpdateNotifications()
    {
        foreach (var tab in tabs)
            tab.UpdateTabNotification();
    }

    /// <summary>
    /// IsNew stays true here: with three new items, three IDs are sent while the badge still counts
    /// 3, and it drops to 0 once ClearNewMarks runs.
    /// </summary>
    void ReportSeen()
    {
        marked = [.. CurrentTab.Items.Where(item => item.IsNew)];
        if (marked.Length > 0)
            CurrentPlayer.Send(new MarkCosmeticItemsSeenRequest([.. marked.Select(item => item.CosmeticID)]));
    }

    /// <summary>
    /// Only items recorded by ReportSeen are cleared, so one that arrives during the visit stays
    /// new until it has been reported too.
    /// </summary>
    void ClearNewMarks()
    {
        foreach (var item in marked)
            item.IsNew = false;
        marked = [];
        CurrentPlayer.Data.RaiseCosmeticDataChanged();
    }
}
