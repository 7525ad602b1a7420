namespace Quenvar.Lirra.Showcase;

/// <summary>The small widgets beside each other, to be tried.</summary>
public sealed class WidgetsPage : Component
{
    static readonly string[] swatches = ["woad", "madder", "fire", "gold", "success", "stamina", "steel300", "linen", "poise", "hpGain"];

    [Element] LoopButton loopButton = null!;
    [Element] SortLoopButton sortButton = null!;
    [Element] OptionSwitch optionSwitch = null!;
    [Element] Label answer = null!;
    [Element] Label countdown = null!;
    [Element] ProgressBar progressBar = null!;
    [Element] TextField nameField = null!;
    [Element] LoginButtonsContainer loginButtons = null!;
    [Element] HorizontalToggleList<string> colors = null!;
    [Element] PresetTogglesPanel presets = null!;
    [Element] ClanMemberFrame member = null!;
    [Element] TouchController touchArea = null!;
    [Element] UILine line = null!;
    [Element] Panel lineStart = null!;
    [Element] Panel lineEnd = null!;
    [Element] VirtualList<GameDataCountry> curvedList = null!;
    [Element] CollapsibleBar more = null!;

    protected override void OnWake()
    {
        loopButton.Add(new("Slow", () => Say("Slow"), "clock"), new("Fast", () => Say("Fast"), "run"), new("Fastest", () => Say("Fastest"), "bolt"));
        sortButton.SortTypeChanged += type => Say($"By {type}");
        optionSwitch.Options = ["Low", "Medium", "High"];
        optionSwitch.Changed += index => Say(optionSwitch.Options[index]);
        nameField.Validation = text => text.Trim().Length > 2;
        nameField.ValidationFailed += () => Say("Three letters at least");
        nameField.EditEnded += Say;
        loginButtons.ConnectionSuccess += () => Say("Signed in");
        colors.Dress = (toggle, color) =>
        {
            var swatch = toggle.Object.Create("Color").Add<Panel>();
            (swatch.Style, swatch.Color, swatch.BlocksPointer, swatch.Rect.Margin) = ("swatch", World.Screen.Painter.FindColor(color), false, new(14));
        };
        foreach (var color in swatches)
            colors.AddElement(color);
        colors.DataChanged += Say;
        // Where layouts are only checked there is nobody.
        if (CurrentPlayer.Exists)
            presets.RefreshUI();
        presets.PresetChanged += number => Say($"Preset {number}");
        member.Setup("Isolde Marr", 31, "Leader");
        curvedList.Items = [.. Enumerable.Range(1, 200).Select(number => new GameDataCountry { Country = $"Row {number}" })];
        curvedList.RowClicked += row => Say(row.Country);
        touchArea.SwipedLeft += () => Say("Next page");
        touchArea.SwipedRight += () => Say("Page before");
        touchArea.Tapped += () => Say("Tap");
        StartTimer();
        Fill();
    }

    protected override void OnStart()
    {
        line.Setup(lineStart.Rect.Center, lineEnd.Rect.Center);
        more.Click();
    }

    void Say(string text) => answer.Text = text;

    void StartTimer()
    {
        var timer = countdown.Object.Add<CountdownTimer>();
        timer.TimeUpdated += left => countdown.Text = TimeFormat.Format(left, TimeFormat.Component.Auto);
        timer.TimerFinished += () => timer.StartCountdown(TimeSpan.FromSeconds(90));
        timer.StartCountdown(TimeSpan.FromSeconds(65));
    }

    void Fill()
    {
        progressBar.AnimationFinished += () => progressBar.SetValueWithAnimation(0.1f, 0.9f, 2, delay: 1);
        progressBar.SetValueWithAnimation(0.1f, 0.9f, 2);
    }
}
