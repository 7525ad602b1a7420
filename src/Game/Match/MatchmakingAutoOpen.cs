using Quenvar.Lirra.MainMenu;

namespace Quenvar.Lirra.Match;

/// <summary>Whoever wanted another fight gets it as soon as he is home.</summary>
sealed class MatchmakingAutoOpen() : AutoOpen(AutoOpenStep.Matchmaking)
{
    public override bool TryOpen()
    {
        var controller = BattleController.Instance;
        if (!controller.AutoStartMatchmaking)
            return false;
        controller.AutoStartMatchmaking = false;
        controller.StartMatchmakingFlow();
        return true;
    }
}
