namespace Quenvar.Lirra.Dialogs;

/// <summary>Enter presses the primary button of the top dialog, when there is exactly one that can be pressed.</summary>
sealed class ConfirmKey : MonoSingleton<ConfirmKey>
{
    static readonly string[] primaryStyles = ["primary", "primarySmall", "hero", "start"];

    protected override void OnWake()
    {
        base.OnWake();
        WhileAlive<Action<Key>>(OnKey, on => World.Input.KeyPressed += on, off => World.Input.KeyPressed -= off);
    }

    void OnKey(Key key)
    {
        if (key != Key.Enter || DialogManager.Instance.GetTopDialog() is not { } top)
            return;
        var primary = top.Object.GetAllInChildren<Button>()
            .Where(button => primaryStyles.Contains(button.Style) && button.IsReachable && World.Input.IsUncovered(button));
        if (primary.ToArray() is [var only])
            only.Click();
    }
}
