using Quenvar.Lirra.Inbox;
using Quenvar.Lirra.Tutorial;

namespace Quenvar.Lirra.Match;

/// <summary>Applies what the server decides about a match later. The reason comes by mail.</summary>
sealed class MatchCorrections : GameFeature<MatchCorrections>
{
    protected override void OnSignedIn() => Listen<MatchCorrectedEvent>(MatchCorrectedEvent.Name);
}

/// <summary>Opens that mail by itself.</summary>
sealed class MatchMailAutoOpen() : AutoOpen(order: 35)
{
    public override bool TryOpen()
    {
        // Behind the overlay, DisconnectHandler may be waiting for the same mail.
        if (TutorialManager.Instance.ActiveSet != null || LoadingOverlay.IsShowing || Take() is not { } message)
            return false;
        LirraDialogHelper.ShowMessage("match/mail/title".Get(), message);
        return true;
    }

    /// <summary>The text of the mail, which is then deleted; null if there is none.</summary>
    /// <param name="since">Leaves mail about earlier matches alone.</param>
    public static string? Take(DateTime since = default)
    {
        var mail = InboxManager.GetAvailable()
            .Find(message => message.Message.StartsWith("match/mail/", StringComparison.Ordinal) && message.StartDate >= since);
        if (mail != null)
        {
            CurrentPlayer.Send(new InboxDeleteRequest(mail.MessageID));
            // At once: the main menu may ask again before the reply.
            CurrentPlayer.Data.Inbox.Remove(mail.MessageID);
        }
        return mail?.GetLocalizedMessage();
    }
}
