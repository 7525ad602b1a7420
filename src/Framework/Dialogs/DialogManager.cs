using Quenvar.Engine;
using Quenvar.GameScene;

namespace Quenvar.Framework;

/// <summary>
/// Owns all open dialogs. After each change it decides which of them are visible and which single one the player can use;
/// what changed in a frame is animated together.
/// </summary>
public sealed class DialogManager : MonoSingleton<DialogManager>
{
    // The newest dialog stands first.
    readonly List<BaseDialog> normal = [], modal = [];
    readonly HashSet<BaseDialog> opening = [], closing = [], showing = [], hiding = [];

    /// <summary>A dialog has been shown completely for the first time.</summary>
    public event Action<BaseDialog>? DialogOpened;
    public event Action<BaseDialog>? DialogClosed;

    public DialogTransitionManager TransitionManager { get; private set; } = null!;

    /// <summary>The parent of all dialogs. Other children of the manager's object are above them.</summary>
    public SceneObject DialogContainer { get; private set; } = null!;

    public static bool IsTransitionRunning => HasInstance && Instance.TransitionManager.IsTransitionRunning;

    /// <summary>No transition is running or pending.</summary>
    public bool IsSettled => !TransitionManager.IsTransitionRunning && showing.Count + hiding.Count == 0;

    IEnumerable<BaseDialog> All => modal.Concat(normal);

    protected override void OnWake()
    {
        base.OnWake();
        Object.GetOrAdd<Canvas>();
        DialogContainer = Object.Create("Dialogs");
        TransitionManager = new(this);
        TransitionManager.TransitionEnded += OnTransitionEnded;
    }

    /// <summary>Creates a dialog from its layout, prepares it with the callback, and shows it.</summary>
    public static T Show<T>(Action<T>? prepare = null) where T : BaseDialog
    {
        var dialog = Instance.Create<T>();
        prepare?.Invoke(dialog);
        Instance.ShowDialog(dialog);
        return dialog;
    }

    /// <summary>Creates a dialog without showing it.</summary>
    public T Create<T>() where T : BaseDialog => World.Build(() =>
    {
        var made = World.Layouts.Build<T>(DialogContainer);
        made.Object.SetActive(false);
        return made;
    });

    public void ShowDialog(BaseDialog dialog)
    {
        if (dialog.HideOther)
            UpdateDialogsVisibility(false, false);
        dialog.Object.SetParent(DialogContainer);
        dialog.Object.SetLast();
        if (dialog.GetDialogLayer == DialogLayer.Normal && modal.Count > 0)
            dialog.Object.SiblingIndex = normal.Count > 0 ? normal[0].Object.SiblingIndex + 1 : 0;
        dialog.DialogClosing += CloseDialog;
        dialog.VisibilityChanged += OnVisibilityChanged;
        LayerOf(dialog).Insert(0, dialog);
        dialog.SetVisible(dialog.GetDialogLayer == DialogLayer.Modal || !modal.Exists(above => above.HideOther));
        Check.That(!closing.Remove(dialog), "Attempt to open same dialog when it closing should not happen.");
        opening.Add(dialog);
        RefreshInteractable();
    }

    void CloseDialog(BaseDialog dialog)
    {
        dialog.SetVisible(false);
        RemoveDialog(dialog);
        dialog.DialogClosing -= CloseDialog;
        dialog.VisibilityChanged -= OnVisibilityChanged;
        if (dialog.HideOther)
            UpdateDialogsVisibility(true, false);
        RefreshInteractable();
    }

    void RemoveDialog(BaseDialog dialog)
    {
        LayerOf(dialog).Remove(dialog);
        // A dialog that was never visible is destroyed at once; one that is just appearing finishes that first.
        if (opening.Remove(dialog) && !IsChanging(dialog))
            dialog.Object.Destroy();
        else
            closing.Add(dialog);
    }

    List<BaseDialog> LayerOf(BaseDialog dialog) => dialog.GetDialogLayer == DialogLayer.Modal ? modal : normal;

    /// <summary>Steps back from the top dialog.</summary>
    public void Back() => GetTopDialog()?.Back();

    public void MoveToTop(BaseDialog dialog)
    {
        var layer = LayerOf(dialog);
        if (!Check.That(layer.Contains(dialog), "Dialog is not in list"))
            return;
        dialog.Object.SiblingIndex = layer[0].Object.SiblingIndex;
        layer.Remove(dialog);
        layer.Insert(0, dialog);
        UpdateDialogsVisibility(true, true);
        RefreshInteractable();
    }

    /// <summary>
    /// Closes dialogs from the top down to the given one, which is closed too. One that the predicate rejects stays, and so does everything
    /// below it.
    /// </summary>
    public void CloseAll(BaseDialog? bottomDialog = null, Func<BaseDialog, bool>? predicate = null)
    {
        for (var count = normal.Count + modal.Count; count > 0 && GetTopDialog() is { } top; count--)
        {
            if (predicate == null || predicate(top))
                top.Close();
            if (top == bottomDialog)
                break;
        }
        Check.That(bottomDialog != null || predicate != null || normal.Count + modal.Count == 0, "StackCount is not equal 0");
    }

    /// <summary>The newest popup, or the newest dialog when there is none.</summary>
    public BaseDialog? GetTopDialog() => modal.Count > 0 ? modal[0] : normal.Count > 0 ? normal[0] : null;

    /// <summary>The newest open dialog of a class or one derived from it; popups come first.</summary>
    public T? GetDialogByType<T>(bool topDown = true) where T : class => GetDialogByType(typeof(T), topDown) as T;

    public BaseDialog? GetDialogByType(Type type, bool topDown = true) =>
        topDown
            ? All.FirstOrDefault(type.IsInstanceOfType)
            : modal.FindLast(type.IsInstanceOfType) ?? normal.FindLast(type.IsInstanceOfType);

    /// <summary>The topmost open dialog that fits.</summary>
    public BaseDialog? Find(Func<BaseDialog, bool> fits) => All.FirstOrDefault(fits);

    void RefreshInteractable()
    {
        foreach (var dialog in All)
            dialog.RefreshInteractable();
    }

    /// <summary>
    /// Shows dialogs from the top down to the first one that hides others; everything below is hidden. Without "all" it stops
    /// at that one.
    /// </summary>
    void UpdateDialogsVisibility(bool topMostVisible, bool updateAll)
    {
        var isVisible = topMostVisible;
        foreach (var dialog in All.ToArray())
        {
            dialog.SetVisible(isVisible);
            if (!dialog.HideOther)
                continue;
            isVisible = false;
            if (!updateAll)
                return;
        }
    }

    bool IsChanging(BaseDialog dialog) => showing.Contains(dialog) || hiding.Contains(dialog);

    void OnVisibilityChanged(BaseDialog dialog)
    {
        // A dialog that is shown and hidden within one frame plays no transition.
        var (wanted, opposite) = dialog.IsVisible ? (showing, hiding) : (hiding, showing);
        if (!opposite.Remove(dialog))
            wanted.Add(dialog);
    }

    protected override void OnFrame()
    {
        if (TransitionManager.IsTransitionRunning || showing.Count + hiding.Count == 0)
            return;
        UpdateDialogsVisibility(true, true);
        BaseDialog[] shown = [.. showing], hidden = [.. hiding];
        showing.Clear();
        hiding.Clear();
        TransitionManager.Play(shown, hidden);
    }

    void OnTransitionEnded(BaseDialog dialog)
    {
        if (opening.Remove(dialog))
            SafeInvoke.Invoke(() => DialogOpened?.Invoke(dialog));
        else if (!IsChanging(dialog) && closing.Remove(dialog))
            SafeInvoke.Invoke(() => DialogClosed?.Invoke(dialog));
    }

    /// <summary>
    /// Ends a round of transitions: updates dialogs that were only covered or uncovered, and ends those that closed while hidden.
    /// </summary>
    internal void UpdateActiveState()
    {
        if (GameRestart.IsRestarting)
            return;
        foreach (var dialog in All.Where(dialog => !IsChanging(dialog)).ToArray())
            dialog.UpdateActiveState();
        foreach (var dialog in closing.Where(dialog => !IsChanging(dialog)).ToArray())
        {
            dialog.OnTransitionEnd();
            OnTransitionEnded(dialog);
        }
    }
}
