namespace Quenvar.Lirra.Dialogs;

/// <summary>How a screen, a widget or a feature sends a request that the player waits for.</summary>
public static class ServerQuestions
{
    /// <summary>
    /// Sends a request behind the loading overlay. On success the player's records are up to date before the callback runs; a failure
    /// is shown in a popup. Destroying the owner ends the overlay, and none of the callbacks runs afterwards.
    /// </summary>
    /// <param name="failed">Runs when the error popup has closed.</param>
    /// <param name="explain">Sees a failure first, and returns true when it has told the player itself.</param>
    public static void Ask<T>(this Component owner, GameRequest<T> request, Action<T>? succeeded = null, Action? failed = null,
        Func<Response, bool>? explain = null) where T : class
    {
        var overlay = LoadingOverlay.Show(owner);
        CurrentPlayer.Send(request, response =>
        {
            overlay.Dispose();
            if (response.IsSuccess)
            {
                if (owner.IsAlive)
                    succeeded?.Invoke(response.ModelData);
            }
            else if (!owner.IsAlive || explain?.Invoke(response) != true)
            {
                LirraDialogHelper.ShowResponseError(response, () =>
                {
                    if (owner.IsAlive)
                        failed?.Invoke();
                });
            }
        });
    }
}
