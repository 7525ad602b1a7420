using Quenvar.Lirra.Match;

namespace Quenvar.Lirra.BattleUI;

/// <summary>Lets the computer play, where that is allowed, and says why where it is not.</summary>
public sealed class AutoPlayPanel : Component
{
    [Element] Button autoPlayButton = null!;
    [Element] Panel lit = null!;
    AutoPlayStatus currentStatus;

    /// <summary>The player wants it on or off; whoever decides answers with <see cref="Show"/>.</summary>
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
