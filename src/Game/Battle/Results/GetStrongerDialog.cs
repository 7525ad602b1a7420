namespace Quenvar.Lirra.BattleUI;

/// <summary>Suggests ways to become stronger before the next fight.</summary>
public sealed class GetStrongerDialog : LirraDialog
{
    [Element] SceneObject contentRoot = null!;
    [Element] Button closeButton = null!;
    Action? battleResultCallback;

    protected override void OnWake()
    {
        base.OnWake();
        closeButton.Clicked += Close;
    }

    /// <param name="battleResultCallback">Leaves the battle, once the player has chosen where to go.</param>
    public void Init(Action? battleResultCallback)
    {
        this.battleResultCallback = battleResultCallback;
        foreach (var suggestion in GameData.Current.GetStrongerGameData.Where(row => row.IsActive).OrderBy(row => row.Order))
            World.Layouts.Build<GetStrongerUIElement>(contentRoot).Init(suggestion, Choose);
    }

    void Choose(GetStrongerConfig suggestion) => CloseWithCallback(() =>
    {
        GetStrongerDestinationHandler.SetDestination(suggestion.Location);
        battleResultCallback?.Invoke();
    });

    public override void OnBackButton() => Close();
}
