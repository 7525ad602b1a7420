namespace Quenvar.Lirra.BattleUI;

/// <summary>A bar at the edge of a battle's result that leads to the suggestions. After a defeat it slides open by itself.</summary>
public sealed class GetStrongerPanel : Component
{
    /// <summary>Gives the player time to read the result first, in seconds.</summary>
    const float OpenDelay = 1;

    [Element] CollapsibleBar bar = null!;
    [Element] Button getStrongerButton = null!;

    bool opensByItself;

    /// <param name="leave">Leaves the result, once the player has chosen a suggestion.</param>
    public void Init(BattleWinState state, Action leave)
    {
        opensByItself = state == BattleWinState.Lose;
        getStrongerButton.Clicked += () => DialogManager.Show<GetStrongerDialog>(dialog => dialog.Init(leave));
    }

    protected override void OnStart() => StartRoutine(Open());

    IEnumerator Open()
    {
        yield return Wait.RealSeconds(OpenDelay);
        if (opensByItself)
            bar.Expand();
    }
}
