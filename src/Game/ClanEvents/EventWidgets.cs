using Quenvar.Lirra.Leaderboard;

namespace Quenvar.Lirra.ClanEvents;

/// <summary>A label that counts down to a time of the server.</summary>
public sealed class EventTimer : Label
{
    DateTime? end;
    string formatKey = "";
    double shownSeconds;

    public event Action? Finished;

    /// <param name="formatKey">A text with the time as {0}; empty for the time alone.</param>
    public void CountDown(DateTime end, string formatKey = "")
    {
        this.end = end;
        this.formatKey = formatKey;
        shownSeconds = -1;
        ShowTimeLeft(end);
    }

    /// <summary>Ends the countdown, and shows a text in its place.</summary>
    public void Stop(string text = "")
    {
        end = null;
        Text = text;
    }

    protected override void OnFrame()
    {
        if (end is not { } time || ShowTimeLeft(time) > 0)
            return;
        end = null;
        Finished?.Invoke();
    }

    double ShowTimeLeft(DateTime time)
    {
        var seconds = Math.Max(0, Math.Ceiling((time - BackendService.Instance.ServerDateTime).TotalSeconds));
        if (seconds == shownSeconds)
            return seconds;
        var left = TimeSpan.FromSeconds(seconds);
        var text = TimeFormat.Format(left, TimeFormat.Component.Auto, left.TotalMinutes >= 1 ? 2 : 1);
        Text = formatKey == "" ? text : formatKey.Format(text);
        return shownSeconds = seconds;
    }
}

/// <summary>A block of text: a title, a paragraph and a bulleted list, each of which may be missing.</summary>
public sealed class TournamentTopicItem : Component
{
    [Element] Label titleText = null!;
    [Element] Label mainContentText = null!;
    [Element] Label subContentText = null!;

    [Localized] public string Title { get => titleText.Text; set => Show(titleText, value); }
    [Localized] public string Message { get => mainContentText.Text; set => Show(mainContentText, value); }

    public void SetSubContents(params IEnumerable<string> lines) =>
        Show(subContentText, string.Join('\n', lines.Select(line => line.InsertBullet())));

    static void Show(Label label, string text)
    {
        label.Text = text;
        label.Visible = text != "";
    }
}

/// <summary>The leaderboards of an event, one at a time. Its layout names them by their toggles.</summary>
public sealed class EventLeaderboard : EventContent
{
    [Element] LeaderboardPanel contentPanel = null!;
    DataTypeToggle[] toggles = [];
    LeaderboardType current;

    protected override void OnWake()
    {
        toggles = [.. Object.GetAllInChildren<DataTypeToggle>(includeInactive: true)];
        foreach (var toggle in toggles)
            toggle.Clicked += () =>
            {
                if (toggle.Type != current)
                    Show(toggle);
            };
    }

    public override void OnSelected() => Show(toggles[0]);

    void Show(DataTypeToggle toggle)
    {
        current = toggle.Type;
        toggle.IsOn = true;
        contentPanel.Load(current);
    }
}
