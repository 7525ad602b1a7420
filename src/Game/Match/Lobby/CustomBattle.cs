using Quenvar.Lirra.BattleUI;

namespace Quenvar.Lirra.Match;

public static class CustomBattleStart
{
    /// <summary>Fights or watches the match of a lobby room.</summary>
    /// <param name="initialized">Gets whether all players have arrived, and otherwise the reason.</param>
    public static void StartCustomMatchFlow(this BattleController controller, MatchmakingData match, Action<bool, string> initialized)
    {
        var entering = ArrangedMatch.Enter(match, initialized);
        if (match.Observer)
            controller.StartFlow(new ObserverFlow(match, controller.Relay.Client, entering));
        else
            controller.StartFlow(new CustomBattle(entering));
    }
}

/// <summary>The match of a lobby room: nothing is won, others may watch, and a replay is kept.</summary>
/// <param name="entering">Enters the relay room of the match.</param>
sealed class CustomBattle(IEnumerator entering) : BattleKind
{
    public override BattleType Type => BattleType.CustomMatch;
    public override ReplayType? RecordAs => ReplayType.CustomMatch;

    /// <summary>The arena of the host's rank.</summary>
    public static PVPScene? GetHostScene(MatchmakingData match) => LobbyRoom.GetHost(match.Data.Values)?.User.GetPVPRank()?.Scene;

    public override IEnumerator FindOpponent()
    {
        yield return entering;
        Opponent = Controller.Relay;
    }

    public override PVPScene? ChooseScene(MatchmakingData match) => GetHostScene(match);
    public override void InitHud(BattleDialog hud) => hud.ShowObservers(Controller.Relay.Client);

    public override void SendEndRequest() => Data.Send(new EndPVPMatchRequest(Data.Result)
    {
        IsCustomMatch = 1, IsForceDisconnected = Data.IsForceDisconnected ? 1 : 0, RoomID = Data.MatchmakingData.RoomId,
    });
}
