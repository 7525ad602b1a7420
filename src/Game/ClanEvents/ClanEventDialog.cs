using Quenvar.Lirra.Clans;

namespace Quenvar.Lirra.ClanEvents;

public enum EventTabType { Overview, Rules, Rewards, Leaderboard }

public sealed class EventDialogTab : Toggle
{
    public EventTabType TabType { get; set; }
}

/// <summary>What one tab of a <see cref="ClanEventDialog"/> shows.</summary>
public abstract class EventContent : Component
{
    /// <summary>The player has turned to this tab, or looks at it when the event enters a new phase.</summary>
    public virtual void OnSelected() { }

    /// <summary>Updates the content from its manager.</summary>
    public virtual void Refresh() { }
}

/// <summary>The screen of a clan event: its banner, four tabs that are built when first chosen, and a figure beside them.</summary>
public abstract class ClanEventDialog : LirraDialog
{
    [Element] protected EventFigure Figure { get; private set; } = null!;
    [Element] protected SceneObject Tabs { get; private set; } = null!;
    [Element] protected SceneObject ContentParent { get; private set; } = null!;
    [Element] protected RemoteSprite Banner { get; private set; } = null!;

    readonly Dictionary<EventTabType, EventContent> contents = [];

    public EventTabType CurrentTab { get; private set; }

    protected abstract IClanEvent Event { get; }

    /// <summary>Makes the content of a tab below <see cref="ContentParent"/>.</summary>
    protected abstract EventContent BuildContent(EventTabType tab);

    /// <summary>Sets <see cref="Figure"/> for a tab.</summary>
    protected abstract void ShowFigure(EventTabType tab);

    public EventDialogTab GetTab(EventTabType type) =>
        Tabs.GetAllInChildren<EventDialogTab>(includeInactive: true).First(tab => tab.TabType == type);

    /// <summary>Shows the one dialog of a class on its first tab, as soon as the player's clan has been loaded.</summary>
    protected static void Show<T>() where T : ClanEventDialog =>
        ClanDialog.LoadPlayerClan(_ => LirraDialogHelper.ShowUniqueDialog<T>().GetTab(EventTabType.Overview).IsOn = true);

    protected override void OnCreated()
    {
        foreach (var tab in Enum.GetValues<EventTabType>())
            GetTab(tab).Changed += isOn =>
            {
                if (isOn && tab != CurrentTab)
                    Select(tab);
            };
        Follow(Close, ClanSystem.Instance.PlayerLeft);
        Select(EventTabType.Overview);
    }

    protected override void OnActive() => Refresh();

    void Select(EventTabType tab)
    {
        contents.GetValueOrDefault(CurrentTab)?.Visible = false;
        CurrentTab = tab;
        if (!contents.TryGetValue(tab, out var content))
            contents[tab] = content = BuildContent(tab);
        content.Visible = true;
        Refresh();
        content.OnSelected();
    }

    /// <summary>In a new phase or event the chosen tab also requests anew what it shows.</summary>
    protected void OnPhaseChanged()
    {
        Refresh();
        if (ClanSystem.Instance.PlayerClan != null)
            contents[CurrentTab].OnSelected();
    }

    protected virtual void Refresh()
    {
        if (ClanSystem.Instance.PlayerClan == null)
            return;
        if (Event.BannerURL != "")
            Banner.SetSpriteURL(Event.BannerURL);
        contents[CurrentTab].Refresh();
        ShowFigure(CurrentTab);
    }
}

/// <summary>Tells that the results of an event are being counted, and closes when the event ends.</summary>
public sealed class EventProcessingDialog : LirraModalDialog
{
    [Element] Label eventName = null!;
    [Element] EventTimer timerText = null!;
    [Element] Button closeButton = null!;

    public static void Show(IClanEvent clanEvent) => DialogManager.Show<EventProcessingDialog>(dialog =>
    {
        dialog.eventName.Text = clanEvent.LocalizationName.Get();
        dialog.timerText.CountDown(clanEvent.EndDate, "boss-fight/button/processing-state");
        dialog.timerText.Finished += dialog.Close;
        dialog.closeButton.Clicked += dialog.OnBackButton;
    });
}
