using Quenvar.Lirra.BattleUI;

namespace Quenvar.Lirra.Match;

/// <summary>Whoever wanted another fight gets it as soon as he is home.</summary>
sealed class MatchmakingAutoOpen() : AutoOpen(AutoOpenStep.Matchmaking)
{
    public override bool TryOpen()
    {
        var controller = BattleController.Instance;
        if (!controller.AutoStartMatchMaking)
            return false;
        controller.AutoStartMatchMaking = false;
        controller.StartMatchmakingFlow();
        return true;
    }
}

/// <summary>Leads to what the player chose after a battle, to get stronger.</summary>
sealed class GetStrongerAutoOpen() : AutoOpen(AutoOpenStep.GetStronger)
{
    public override bool TryOpen()
    {
        var hasDestination = GetStrongerDestinationHandler.HasDestination;
        if (hasDestination)
            GetStrongerDestinationHandler.GoToDestination();
        return hasDestination;
    }
}
