using Quenvar.Lirra.Inbox;
using Quenvar.Lirra.Tutorial;

namespace Quenvar.Lirra.Match;

/// <summary>Applies what the server decides about a match later. The reason comes by mail.</summary>
sealed class MatchCorrections : GameFeature<MatchCorrections>
{
    protected override void OnSignedIn() => Listen<MatchCorrectedEvent>(MatchCorrectedEvent.Name);
}

/// <summary>Opens that mail by itself. Once read, it is deleted.</summary>
sealed class MatchMailAutoOpen() : AutoOpen(order: 35)
{
    public override bool TryOpen()
    {
        var mail = InboxManager.GetAvailable().Find(message => message.Message.StartsWith("match/mail/", StringComparison.Ordinal));
        if (mail == null || TutorialManager.Instance.ActiveSet != null)
            return false;
        LirraDialogHelper.ShowMessage("match/mail/title".Get(), mail.GetLocalizedMessage(),
            () => CurrentPlayer.Send(new InboxDeleteRequest(mail.MessageID)));
        return true;
    }
}
