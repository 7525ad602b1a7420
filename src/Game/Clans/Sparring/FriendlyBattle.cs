using Quenvar.Lirra.Match;

namespace Quenvar.Lirra.Clans;

public static class FriendlyBattleStart
{
    /// <summary>Starts a friendly match with the clan member that the server has announced, a person or a resident.</summary>
    public static void StartFriendlyMatchFlow(this BattleController controller, MatchmakingData match) =>
        controller.StartFlow(new FriendlyBattle(match));
}

/// <summary>Sparring between two members of a clan. Nothing is won or lost.</summary>
sealed class FriendlyBattle(MatchmakingData match) : BattleKind
{
    public override BattleType Type => BattleType.FriendlyPVP;

    public override IEnumerator FindOpponent()
    {
        if (match.IsResident)
        {
            Opponent = new ComputerOpponent(match);
            yield break;
        }
        // The other member can withdraw until both are in the room.
        using var cancelling = ClanSystem.Instance.PlayerClan?.Chat.MessageReceived.Listen(record =>
        {
            if (record is CancelFriendlySparringEvent && record.OwnerID == match.OpponentId)
                Controller.Abort("clans/friendly-sparring/match-cancelled-error-message");
        });
        yield return ArrangedMatch.Enter(match, (isReady, reason) =>
        {
            if (isReady)
                Opponent = Controller.Relay;
            else
                LirraDialogHelper.ShowMessage("common/disconnect-title".Get(), reason);
        });
    }

    public override void SendEndRequest() => Data.Send(new EndFriendlyMatchRequest(match.OpponentId, (int)Data.Result.WinState)
    {
        PlayerDisconnected = Data.Result.PlayerDisconnected ? 1 : 0,
    });
}
