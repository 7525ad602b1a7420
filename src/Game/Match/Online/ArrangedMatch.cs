namespace Quenvar.Lirra.Match;

/// <summary>A match that needs no search: both sides are known, and only have to meet at the relay.</summary>
static class ArrangedMatch
{
    /// <summary>Enters the match's relay room behind the loading overlay. When that fails, the battle ends in the main menu.</summary>
    /// <param name="initialized">Hears whether everybody has come, and else why not.</param>
    public static IEnumerator Enter(MatchmakingData match, int gameState, Action<bool, string> initialized)
    {
        var (controller, relay) = (BattleController.Instance, BattleController.Instance.Relay);
        controller.Enter(StateType.Matchmaking, gameState);
        yield return LoadingOverlay.During(Join());
        if (relay.IsReady)
        {
            initialized(true, "");
            yield break;
        }
        var reason = relay.HasOtherRules ? "battle/matchmaking/other-rules"
            : relay.IsConnected ? "battle/connection/disconnect/opponent-disconnected-before-battle-description"
            : "battle/connection/disconnect/description";
        controller.GoToMainMenu();
        initialized(false, reason.Get());

        IEnumerator Join()
        {
            yield return relay.Connect(match.Region);
            if (relay.IsConnected)
                yield return relay.Join(match);
        }
    }
}
