using Quenvar.Lirra.Match;

namespace Quenvar.Lirra.BattleUI;

/// <summary>The button for auto-play. Where auto-play is not allowed, it shows the reason.</summary>
public sealed class AutoPlayPanel : Component
{
    [Element] Button autoPlayButton = null!;
    [Element] Panel lit = null!;
    AutoPlayStatus currentStatus;

    /// <summary>Raised by a click while auto-play is usable. The listener answers with <see cref="Show"/>.</summary>
    public event Action? Toggled;

    protected override void OnWake()
    {
        autoPlayButton.Clicked += () =>
        {
            if (currentStatus == AutoPlayStatus.Usable)
                Toggled?.Invoke();
        };
        Show(AutoPlayStatus.InvalidMode, false);
    }

    public void Show(AutoPlayStatus status, bool isOn)
    {
        currentStatus = status;
        Visible = status != AutoPlayStatus.InvalidMode;
        var isUsable = status == AutoPlayStatus.Usable;
        autoPlayButton.Interactable = isUsable;
        autoPlayButton.Symbol = isUsable ? "play" : "lock";
        lit.Visible = isUsable && isOn;
        autoPlayButton.Text = (status switch
        {
            AutoPlayStatus.NotUnlockedFeature => "battle/campaign-mode/auto-play-disable/feature-not-unlock",
            AutoPlayStatus.NotClearedStage => "battle/campaign-mode/auto-play-disable/chapter-not-complete",
            _ when isOn => "battle/campaign-mode/button/auto-play-on",
            _ => "battle/campaign-mode/button/auto-play-off",
        }).Get();
    }
}
