namespace Quenvar.Lirra.Match;

/// <summary>Enters a match without a search, since both fighters are known.</summary>
static class ArrangedMatch
{
    /// <summary>Enters the match's relay room behind the loading overlay. When that fails, the battle ends in the main menu.</summary>
    /// <param name="initialized">Gets whether all players have arrived, and otherwise the reason.</param>
    public static IEnumerator Enter(MatchmakingData match, Action<bool, string> initialized)
    {
        var controller = BattleController.Instance;
        var relay = controller.Relay;
        controller.Enter(StateType.Matchmaking);
        yield return LoadingOverlay.During(Join());
        if (relay.IsReady)
        {
            initialized(true, "");
            yield break;
        }
        var reason = relay.HasOtherRules ? "battle/matchmaking/other-rules".Get()
            : !relay.IsConnected ? "battle/connection/no-relay".Get()
            : match.Observer ? "battle/connection/disconnect/observation-mode-disconnected-before-battle-description"
                .Format(match.PlayerData.User.GetShownName(), match.OpponentData.User.GetShownName())
            : "battle/connection/disconnect/opponent-disconnected-before-battle-description".Get();
        controller.GoToMainMenu();
        initialized(false, reason);

        IEnumerator Join()
        {
            yield return relay.Connect(match.Region);
            if (relay.IsConnected)
                yield return relay.Join(match);
        }
    }
}
