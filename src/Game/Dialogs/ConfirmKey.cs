using Quenvar.Lirra.Clans;

namespace Quenvar.Lirra.Dialogs;

/// <summary>
/// Enter presses the primary button of the quick menu, or else of the top dialog, when exactly one can be pressed. In the clan's
/// chat it leads to the text field.
/// </summary>
sealed class ConfirmKey : MonoSingleton<ConfirmKey>
{
    static readonly string[] primaryStyles = ["primary", "primarySmall", "hero", "start"];

    /// <summary>When a button was clicked or a dialog came into view.</summary>
    double lastChange = double.NegativeInfinity;

    protected override void OnWake()
    {
        base.OnWake();
        WhileAlive<Action<Key>>(OnKey, on => World.Input.KeyPressed += on, off => World.Input.KeyPressed -= off);
        WhileAlive<Action<Button, bool>>(OnClicked, on => World.Input.ButtonClicked += on, off => World.Input.ButtonClicked -= off);
        var dialogs = DialogManager.Instance;
        WhileAlive<Action<BaseDialog>>(OnOpened, on => dialogs.DialogOpened += on, off => dialogs.DialogOpened -= off);
    }

    void OnClicked(Button button, bool isAccepted) => lastChange = isAccepted ? Clock.UnscaledTime : lastChange;

    /// <summary>An opened dialog has been in view for a part of the pause already, while it moved in.</summary>
    void OnOpened(BaseDialog dialog) => lastChange = Math.Max(lastChange, Clock.UnscaledTime - Button.RepeatSeconds / 2);

    void OnKey(Key key)
    {
        if (key != Key.Enter || DialogManager.Instance.GetTopDialog() is not { } top)
            return;
        // The challenge above the chat has a primary button, but whoever presses Enter there wants to write.
        if (top is ClanDialog { ChatPanel.ChatInputField: var field } && World.Input.IsUncovered(field))
        {
            field.Focus();
            return;
        }
        // A second Enter must not confirm what the first one has opened, such as a purchase, however long that took to load.
        if (Clock.UnscaledTime - lastChange < Button.RepeatSeconds)
            return;
        var menu = QuickMenuManager.HasInstance ? QuickMenuManager.Instance.ActivePopup : null;
        var primary = (menu?.Object ?? top.Object).GetAllInChildren<Button>()
            .Where(button => primaryStyles.Contains(button.Style) && button.IsReachable && World.Input.IsUncovered(button));
        if (primary.ToArray() is [var only])
            only.Click();
    }
}
