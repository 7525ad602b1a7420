namespace Quenvar.Lirra.Dialogs;

/// <summary>
/// Passes the back key to the top dialog once that is active, except during a transition or the loading overlay. An open quick menu closes
/// first.
/// </summary>
public sealed class BackKey : MonoSingleton<BackKey>
{
    /// <summary>Returns true while the player must not go back, for example during the tutorial.</summary>
    public Func<bool>? IsForbidden { get; set; }

    public bool IsAllowed => IsForbidden?.Invoke() != true;

    protected override void OnWake()
    {
        base.OnWake();
        WhileAlive(Press, on => World.Input.BackPressed += on, off => World.Input.BackPressed -= off);
    }

    /// <summary>Does what the back key does.</summary>
    public void Press()
    {
        if (QuickMenuManager.HasInstance && QuickMenuManager.Instance.HasPopup)
            QuickMenuManager.Instance.ReturnActivePopup();
        else if (!DialogManager.IsTransitionRunning && !LoadingOverlay.IsShowing
            && DialogManager.Instance.GetTopDialog() is LirraDialog { IsActive: true } top)
            top.OnBackKey();
    }
}
