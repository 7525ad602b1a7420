using Quenvar.Engine;

namespace Quenvar.Framework;

/// <summary>Waits until a dialog is open, also one that does not exist yet.</summary>
public sealed class WaitDialogOpened : Wait
{
    readonly Type type;

    public WaitDialogOpened(BaseDialog dialog)
    {
        type = dialog.GetType();
        Dialog = dialog;
    }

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
