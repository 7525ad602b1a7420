namespace Quenvar.Lirra.Dialogs;

/// <summary>The popups that every feature uses.</summary>
public static partial class LirraDialogHelper
{
    public static CommonModalDialog ShowMessage(string title, string message, Action? callback = null) =>
        DialogManager.Show<CommonModalDialog>(popup =>
        {
            popup.InitMessage(title, message, _ => callback?.Invoke());
            popup.NoButton.Visible = false;
        });

    /// <summary>Shows a message by the keys of its texts. Returns true, as the "explain" argument of Ask wants it.</summary>
    public static bool Explain(string titleKey, string messageKey, params ReadOnlySpan<object?> values)
    {
        ShowMessage(titleKey.Get(), messageKey.Format(values));
        return true;
    }

    /// <summary>Shows the server's reason below a title of its own, not as an error with a code.</summary>
    public static bool Explain(string titleKey, Response refusal)
    {
        ShowMessage(titleKey.Get(), GetReason(refusal));
        return true;
    }

    /// <summary>Asks a question. Given texts replace those of the two buttons.</summary>
    public static CommonModalDialog ShowConfirmation(
        string title, string message, Action<bool>? callback = null, string? yes = null, string? no = null) =>
        DialogManager.Show<CommonModalDialog>(popup =>
        {
            popup.InitMessage(title, message, callback);
            if (yes != null)
                popup.YesButton.Text = yes;
            if (no != null)
                popup.NoButton.Text = no;
        });

    /// <summary>Shows why a request has failed.</summary>
    public static CommonModalDialog ShowResponseError(Response response, Action? callback = null) =>
        ShowMessage(
            "common/misc/error".Get("ERROR"), "common/misc/error-code".Format((int)response.StatusCode, GetReason(response)), callback);

    /// <summary>A refusal carries the key of its reason; any other failure gets the general text.</summary>
    public static string GetReason(Response response) =>
        (LocalizationManager.Instance.HasLocalizedKey(response.ExceptionMessage) ? response.ExceptionMessage : "refused/general").Get();

    /// <summary>Plays a conversation; the callback runs when it has left the screen.</summary>
    public static StorytellingDialog ShowStorytellingDialog(string story, bool canSkipStory, Action? callback = null) =>
        DialogManager.Show<StorytellingDialog>(dialog =>
        {
            dialog.Init(story, canSkipStory);
            dialog.DialogClosed += _ => callback?.Invoke();
        });

    /// <summary>Closes the game's dialogs down to the main menu, or to the first one that refuses to be left.</summary>
    public static void GoHome() => GoHome(isFirst: true);

    static void GoHome(bool isFirst)
    {
        if (DialogManager.Instance.GetTopDialog() is not LirraDialog top)
        {
            // A finished battle loads the main menu by itself once its last dialog has closed.
            if (World.Current.ActiveScene.Name != GameScenes.Battle)
                DialogManager.Show<MainMenuDialog>();
        }
        else if (top is not MainMenuDialog)
        {
            top.RequestLeave(() =>
            {
                top.ExitStatus = DialogExitStatus.HomeButton;
                if (isFirst)
                    top.DialogClosed += static _ => InterfaceSounds.Play("PageBackward");
                top.Close();
                GoHome(isFirst: false);
            });
        }
    }

    /// <summary>
    /// Leads to the one dialog of a class: closes what lies above an open one, or shows a new one. With
    /// <paramref name="createNewDialogAfterClosed"/> the open one closes as well and a new one comes in its place.
    /// </summary>
    public static T ShowUniqueDialog<T>(bool createNewDialogAfterClosed = false) where T : BaseDialog
    {
        var manager = DialogManager.Instance;
        if (manager.GetDialogByType<T>() is { } existing)
        {
            manager.CloseAll(existing, createNewDialogAfterClosed ? null : dialog => dialog is not T);
            if (!createNewDialogAfterClosed)
                return existing;
        }
        return DialogManager.Show<T>();
    }
}
