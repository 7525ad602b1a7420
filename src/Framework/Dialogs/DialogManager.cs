using Quenvar.Engine;
using Quenvar.GameScene;

namespace Quenvar.Framework;

/// <summary>
/// Owns all dialogs. Their order says which of them belong on the screen and which single one the player can use. Once in a frame, all that
/// are not where they belong change together, in a round of transitions.
/// </summary>
public sealed class DialogManager : MonoSingleton<DialogManager>
{
    // The newest open dialog stands first.
    readonly List<BaseDialog> normal = [], modal = [];

    /// <summary>The open dialogs, and the closed ones that have not left the screen yet. The oldest stands first.</summary>
    readonly List<BaseDialog> all = [];

    /// <summary>A dialog has been shown completely for the first time.</summary>
    public event Action<BaseDialog>? DialogOpened;
    public event Action<BaseDialog>? DialogClosed;

    public DialogTransitionManager TransitionManager { get; private set; } = null!;

    /// <summary>The parent of all dialogs. Other children of the manager's object are above them.</summary>
    public SceneObject DialogContainer { get; private set; } = null!;

    public static bool IsTransitionRunning => HasInstance && Instance.TransitionManager.IsTransitionRunning;

    /// <summary>Another round of transitions follows at once.</summary>
    public bool IsChangePending => all.Exists(HasToChange);

    /// <summary>No transition is running or pending.</summary>
    public bool IsSettled => !TransitionManager.IsTransitionRunning && !IsChangePending;

    IEnumerable<BaseDialog> TopDown => modal.Concat(normal);

    protected override void OnWake()
    {
        base.OnWake();
        Object.GetOrAdd<Canvas>();
        DialogContainer = Object.Create("Dialogs");
        TransitionManager = new(this);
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
        if (!Check.That(!all.Contains(dialog), "Attempt to open same dialog when it closing should not happen."))
            return;
        dialog.Object.SetParent(DialogContainer);
        dialog.Object.SetLast();
        if (dialog.GetDialogLayer == DialogLayer.Normal && modal.Count > 0)
            dialog.Object.SiblingIndex = normal.Count > 0 ? normal[0].Object.SiblingIndex + 1 : 0;
        dialog.DialogClosing += CloseDialog;
        LayerOf(dialog).Insert(0, dialog);
        all.Add(dialog);
    }

    void CloseDialog(BaseDialog dialog)
    {
        dialog.DialogClosing -= CloseDialog;
        LayerOf(dialog).Remove(dialog);
        // Nobody has seen it, so that nobody hears of its end.
        if (dialog is { IsOpened: false, Phase: DialogPhase.Hidden })
        {
            all.Remove(dialog);
            dialog.Object.Destroy();
        }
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
            ? TopDown.FirstOrDefault(type.IsInstanceOfType)
            : modal.FindLast(type.IsInstanceOfType) ?? normal.FindLast(type.IsInstanceOfType);

    /// <summary>The topmost open dialog that fits.</summary>
    public BaseDialog? Find(Func<BaseDialog, bool> fits) => TopDown.FirstOrDefault(fits);

    /// <inheritdoc cref="BaseDialog.IsVisible"/>
    internal bool IsVisible(BaseDialog dialog)
    {
        foreach (var layer in (ReadOnlySpan<List<BaseDialog>>)[modal, normal])
            foreach (var other in layer)
                if (other == dialog || other.HideOther)
                    return other == dialog;
        return false;
    }

    /// <summary>Whether the dialog needs a transition after the one that it may be playing.</summary>
    bool HasToChange(BaseDialog dialog) =>
        IsVisible(dialog) != (dialog.Phase is DialogPhase.WaitingToShow or DialogPhase.Showing or DialogPhase.Shown);

    protected override void OnFrame()
    {
        if (TransitionManager.IsTransitionRunning || IsSettled)
            return;
        var changing = all.FindAll(HasToChange);
        TransitionManager.Play([.. changing.Where(IsVisible)], [.. changing.Where(dialog => !IsVisible(dialog))]);
    }

    internal void OnOpened(BaseDialog dialog)
    {
        if (!dialog.IsClosing)
            SafeInvoke.Invoke(() => DialogOpened?.Invoke(dialog));
    }

    internal void OnEnded(BaseDialog dialog)
    {
        all.Remove(dialog);
        SafeInvoke.Invoke(() => DialogClosed?.Invoke(dialog));
    }

    /// <summary>
    /// Ends a round of transitions: updates dialogs that were only covered or uncovered, and ends those that closed while hidden.
    /// </summary>
    internal void UpdateActiveState()
    {
        if (GameRestart.IsRestarting)
            return;
        foreach (var dialog in TopDown.Where(dialog => !HasToChange(dialog)).ToArray())
            dialog.UpdateActiveState();
        foreach (var dialog in all.FindAll(dialog => dialog is { IsClosing: true, Phase: DialogPhase.Hidden }))
            dialog.End();
    }
}
