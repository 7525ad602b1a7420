namespace Quenvar.Lirra.BattleUI;

/// <summary>The controls for the spectator of a running match: switch sides, and leave.</summary>
public sealed class BattlePanelObserver : Component
{
    [Element] Button switchViewButton = null!;
    [Element] Button exitButton = null!;

    public event Action? SwitchViewButtonClicked;
    public event Action? ExitButtonClicked;

    protected override void OnWake()
    {
        switchViewButton.Clicked += () => SwitchViewButtonClicked?.Invoke();
        exitButton.Clicked += () => ExitButtonClicked?.Invoke();
    }
}
