using Quenvar.Numerics;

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
        loopButton.Add(new("Slow", () => Say("Slow"), "clock"), new("Fast", () => Say("Fast"), "run"),
            new("Fastest", () => Say("Fastest"), "bolt"));
        sortButton.SortTypeChanged += type => Say($"By {type}");
        optionSwitch.Options = ["Low", "Medium", "High"];
        optionSwitch.Changed += index => Say(optionSwitch.Options[index]);
        nameField.Validation = text => text.Trim().Length > 2;
        nameField.ValidationFailed += () => Say("Three letters at least");
        nameField.EditEnded += Say;
        loginButtons.ConnectionSuccess += () => Say("Signed in");
        colors.SetUpToggle = (toggle, color) =>
        {
            var swatch = toggle.Object.Create("Color").Add<Panel>();
            (swatch.Style, swatch.Color) = ("swatch", World.Screen.Painter.FindColor(color));
            (swatch.BlocksPointer, swatch.Rect.Margin) = (false, new(14));
        };
        foreach (var color in swatches)
            colors.AddElement(color);
        colors.DataChanged += Say;
        // The check of all layouts has no player.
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
        DrawCurves();
        more.Click();
    }

    void Say(string text) => answer.Text = text;

    /// <summary>Dots on the three kinds of curve, between the ends of the line.</summary>
    void DrawCurves()
    {
        const int Steps = 12;
        var sheet = line.Object.Parent!;
        var (start, end) = (new Vector3(sheet.Rect.FromScreen(lineStart.Rect.Center), 0),
            new Vector3(sheet.Rect.FromScreen(lineEnd.Rect.Center), 0));
        var (way, up) = (end - start, 160 * Vector3.UnitY);
        var parabola = new Parabola(Divider: way.X * way.X / way.Y, RotateDegree: 0);
        Draw("woad", new CubicBezierCurve(start, end, up, -up).CalculateBezierPoint);
        Draw("gold", new QuadraticBezierCurve(start, end, start + way / 2 + up).CalculateBezierPoint);
        Draw("madder", share => start + parabola.GetPos(share * way.X));

        void Draw(string color, Func<float, Vector3> curve)
        {
            for (var i = 1; i < Steps; i++)
            {
                var (dot, at) = (sheet.Create("Dot").Add<Panel>(), curve((float)i / Steps));
                (dot.Style, dot.Color, dot.BlocksPointer) = ("swatch", World.Screen.Painter.FindColor(color), false);
                dot.Rect.Shape = new() { AnchorMin = default, AnchorMax = default, Position = new(at.X, at.Y) };
                dot.Rect.Size = new(10);
            }
        }
    }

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
