using Quenvar.Engine;

namespace Quenvar.Framework;

/// <summary>Waits until a dialog stands on the screen, also one that nobody has made yet.</summary>
public sealed class WaitDialogOpened : Wait
{
    readonly Type type;

    public WaitDialogOpened(BaseDialog dialog) => (type, Dialog) = (dialog.GetType(), dialog);
    public WaitDialogOpened(Type dialogType) => type = dialogType;

    public BaseDialog? Dialog { get; private set; }

    public override bool KeepWaiting =>
        (Dialog ??= DialogManager.Instance.GetDialogByType(type)) is not { IsOpened: true } || DialogManager.IsTransitionRunning;
}

/// <summary>Waits until a dialog has left the screen.</summary>
public sealed class WaitDialogClosed(BaseDialog dialog) : Wait
{
    public override bool KeepWaiting => dialog.IsAlive || DialogManager.IsTransitionRunning;
}

/// <summary>Waits until something begins to move, and then until everything stands still.</summary>
public sealed class WaitAllDialogTransitionEnded : Wait
{
    bool transitionStarted;

    public override bool KeepWaiting
    {
        get
        {
            var isRunning = DialogManager.IsTransitionRunning;
            transitionStarted |= isRunning;
            return isRunning || !transitionStarted;
        }
    }
}
