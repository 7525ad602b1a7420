using Quenvar.Engine;

namespace Quenvar.Framework;

/// <summary>Modal dialogs are always above normal ones.</summary>
public enum DialogLayer { Normal, Modal }

/// <summary>The transition that a dialog is playing.</summary>
public enum DialogTransitionState { None, Showing, Hiding }

/// <summary>
/// Where a dialog is on its way onto the screen and off it. Each phase leads to the next one, and the last to the first. A dialog waits
/// while others of the same round go first, or while the screen is being covered.
/// </summary>
enum DialogPhase { Hidden, WaitingToShow, Showing, Shown, WaitingToHide, Hiding }

/// <summary>
/// A screen or popup: a class with its behaviour and a layout file of the same name with its looks. <see cref="DialogManager"/> decides
/// when the player can see and use it.
/// </summary>
public abstract class BaseDialog : Component, IClickGate
{
    Action? closeCallback;

    /// <summary>The dialog was told last that it is active.</summary>
    bool isActive;

    /// <summary>Closing starts.</summary>
    public event Action<BaseDialog>? DialogClosing;

    /// <summary>The dialog has left the screen.</summary>
    public event Action<BaseDialog>? DialogClosed;

    /// <summary>Whether this is the one dialog that the player can use now.</summary>
    public bool Interactable => DialogManager.HasInstance && DialogManager.Instance.GetTopDialog() == this;

    /// <summary>Whether it belongs on the screen: it is open, and no whole screen lies over it.</summary>
    public bool IsVisible => DialogManager.HasInstance && DialogManager.Instance.IsVisible(this);

    internal DialogPhase Phase { get; private set; }

    public DialogTransitionState TransitionState => Phase switch
    {
        DialogPhase.Showing => DialogTransitionState.Showing,
        DialogPhase.Hiding => DialogTransitionState.Hiding,
        _ => DialogTransitionState.None,
    };

    /// <summary>False during a transition.</summary>
    public bool AcceptsClicks => Interactable && TransitionState == DialogTransitionState.None;

    /// <summary>It has been shown completely at least once.</summary>
    public bool IsOpened { get; private set; }
    public bool IsClosing { get; private set; }

    /// <summary>Whole screens hide what lies below them.</summary>
    public bool HideOther { get; set; }

    /// <summary>The name of the motion in "content/ui/Motion" with which it comes and goes; empty for none.</summary>
    public string Transition { get; set; } = "";

    public virtual DialogLayer GetDialogLayer => DialogLayer.Normal;

    public void Close() => CloseWithCallback(null);

    /// <summary>The callback runs when the dialog has left the screen; closing again replaces it.</summary>
    public void CloseWithCallback(Action? callback)
    {
        IsClosing = true;
        closeCallback = callback;
        DialogClosing?.Invoke(this);
    }

    /// <summary>What a step back does while this dialog is on top.</summary>
    public virtual void Back() => Close();

    /// <summary>Runs once before the dialog first appears, with its children still inactive; what it needs to know was set.</summary>
    protected virtual void OnCreated() { }

    /// <summary>The player can use the dialog from now on; also each time when it is uncovered.</summary>
    protected virtual void OnActive() { }
    protected virtual void OnInactive() { }

    /// <summary>Runs once, when a closed dialog has left the screen.</summary>
    protected virtual void OnClosed() { }

    internal void UpdateActiveState()
    {
        if (isActive == Interactable)
            return;
        isActive = !isActive;
        SafeInvoke.Invoke(isActive ? OnActive : OnInactive);
    }

    /// <summary>Enters the next phase.</summary>
    internal void Advance()
    {
        Phase = Phase == DialogPhase.Hiding ? DialogPhase.Hidden : Phase + 1;
        switch (Phase)
        {
            case DialogPhase.Showing:
                // A fault in a screen must not keep the others from ever moving again.
                if (!IsOpened)
                    SafeInvoke.Invoke(OnCreated);
                Object.SetActive(true);
                UpdateActiveState();
                break;
            case DialogPhase.Shown when !IsOpened:
                IsOpened = true;
                DialogManager.Instance.OnOpened(this);
                break;
            case DialogPhase.Hidden:
                UpdateActiveState();
                Object.SetActive(false);
                if (IsClosing)
                    End();
                break;
        }
    }

    /// <summary>Ends a closed dialog that is no longer on the screen.</summary>
    internal void End()
    {
        SafeInvoke.Invoke(OnClosed);
        SafeInvoke.Invoke(() => DialogClosed?.Invoke(this));
        SafeInvoke.Invoke(() => closeCallback?.Invoke());
        Object.Destroy();
        DialogManager.Instance.OnEnded(this);
    }
}
