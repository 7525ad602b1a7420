namespace Quenvar.Lirra.BattleUI;

/// <summary>The button for auto-play. It is hidden in battles without auto-play.</summary>
public sealed class AutoPlayPanel : Component
{
    [Element] Button autoPlayButton = null!;
    [Element] Panel lit = null!;
    [Element] Label lockText = null!;

    /// <summary>The listener answers with <see cref="Show"/>.</summary>
    public event Action? Toggled;

    protected override void OnWake()
    {
        autoPlayButton.Clicked += () => Toggled?.Invoke();
        Visible = false;
    }

    public void Show(bool isOn)
    {
        Visible = true;
        lit.Visible = isOn;
        autoPlayButton.Text = (isOn ? "battle/campaign-mode/button/auto-play-on" : "battle/campaign-mode/button/auto-play-off").Get();
    }

    /// <param name="chapterName">The chapter that unlocks auto-play.</param>
    public void Lock(string chapterName)
    {
        Show(false);
        autoPlayButton.Interactable = false;
        autoPlayButton.Symbol = "lock";
        lockText.Text = "battle/campaign-mode/auto-play-disable/chapter-not-complete".Format(chapterName);
    }
}
