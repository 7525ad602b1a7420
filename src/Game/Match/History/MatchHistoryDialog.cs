using Quenvar.Build;

namespace Quenvar.Lirra.Match;

/// <summary>The player's latest matches by type. Each can be watched again.</summary>
public sealed class MatchHistoryDialog : LirraDialog
{
    [Element] Toggle pvpTab = null!;
    [Element] Toggle customMatchTab = null!;
    [Element] Toggle observerTab = null!;
    [Element] VirtualList<MatchResult> matchList = null!;
    [Element] SceneObject noReplayPanel = null!;
    ReplayType current = ReplayType.PVP;

    /// <summary>The stored matches of all replay types.</summary>
    public IReadOnlyList<MatchResult> MatchResults
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    } = [];

    protected override void OnCreated()
    {
        MainBGMPlayer.PlayBGM(SoundIDs.MainTheme);
        (Toggle, ReplayType)[] tabs =
            [(pvpTab, ReplayType.PVP), (customMatchTab, ReplayType.CustomMatch), (observerTab, ReplayType.Observer)];
        foreach (var (tab, type) in tabs)
            tab.Changed += isOn =>
            {
                if (!isOn || current == type)
                    return;
                current = type;
                Refresh();
            };
        matchList.MakeRow = (_, parent) =>
        {
            var row = World.Layouts.Build<MatchHistoryElement>(parent);
            row.WatchButtonClicked += Watch;
            row.DeckButtonClicked += match => DialogManager.Show<MatchHistoryDetailPopup>(popup => popup.Init(match, Watch));
            return row;
        };
        noReplayPanel.SetActive(false);
    }

    /// <summary>Begins on the tab that lists matches of this type. Call it before the dialog appears.</summary>
    internal void Init(ReplayType? type)
    {
        if (type == ReplayType.CustomMatch)
            (current, customMatchTab.IsOn) = (ReplayType.CustomMatch, true);
        else if (type == ReplayType.Observer)
            (current, observerTab.IsOn) = (ReplayType.Observer, true);
    }

    /// <summary>Requests the matches each time the screen appears, but not when a popup above it closes.</summary>
    protected override void OnActive()
    {
        if (TransitionState != DialogTransitionState.None)
            Ask(new MatchHistoryRequest(), reply => MatchResults = reply.MatchResults);
    }

    void Refresh()
    {
        // A replay from another version would desynchronise.
        matchList.Items =
            [.. MatchResults.Where(match => match.ClientVersion == BuildInfo.GetBuildNumber() && IsShownNow(match.ReplayType))];
        noReplayPanel.SetActive(matchList.Items.Count == 0);
    }

    bool IsShownNow(ReplayType? type) => type == current || current == ReplayType.PVP && type == ReplayType.AIMatch;

    void Watch(MatchResult match) =>
        Ask(new MatchReplayRequest(match.RoomID), reply => ReplayManager.Instance.StartMatchReplayFlow(reply, match));
}

/// <summary>Opens the match history from the main menu.</summary>
public sealed class MatchHistoryButton : MenuButton
{
    protected override void OnClicked() => DialogManager.Show<MatchHistoryDialog>();
}

/// <summary>The location of the match history.</summary>
sealed class MatchHistoryFeature : GameFeature<MatchHistoryFeature>
{
    protected override void OnSignedIn() =>
        AddLocation(GameLocation.MatchHistory, _ => LirraDialogHelper.ShowUniqueDialog<MatchHistoryDialog>());
}

/// <summary>Reopens the match history after a replay, on the tab it was chosen from.</summary>
sealed class ReplayAutoOpen() : AutoOpen(order: 60)
{
    public override bool TryOpen()
    {
        if (!ReplayManager.Instance.AutoOpenDialog)
            return false;
        ReplayManager.Instance.AutoOpenDialog = false;
        DialogManager.Show<MatchHistoryDialog>(dialog => dialog.Init(ReplayManager.Instance.MatchResultData.ReplayType));
        return true;
    }
}
