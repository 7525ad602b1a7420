namespace Quenvar.Lirra.Battle;

/// <summary>Where a fighter's input comes from. A match against a human has a source of its own, which feeds the lockstep.</summary>
public interface IPlayerUpdateController
{
    /// <summary>The player or the computer chose a card, by its battle id.</summary>
    void UseCard(string cardID, bool isExtraCard);
    void Move(BattleMovementType direction);

    /// <summary>The fighter is ready for the round.</summary>
    void SendStartRoundSignal();

    /// <summary>Once in each fixed step, the master's source first.</summary>
    void FixedStep();
}

/// <summary>Feeds a fight without a network: a person or the computer on this machine.</summary>
public sealed class SinglePlayerController(PlayerController player, InputData pendingInput = default) : IPlayerUpdateController
{
    InputData input = pendingInput;

    public void UseCard(string cardID, bool isExtraCard) => input.SetCardInput(cardID, isExtraCard);
    public void Move(BattleMovementType direction) => input.SetMoveInput(direction);
    public void SendStartRoundSignal() => player.Gameplay.OnReceivedStartRoundSignal();

    public void FixedStep()
    {
        // A card that was chosen before or in a pause is played after it.
        if (player.Gameplay.IsPaused)
            return;
        player.AI?.Update();
        var current = input;
        input.Consume();
        player.Gameplay.SetNetworkInput(MainGameplayManager.StepTime, current, player.IsMasterClient);
    }
}

/// <summary>Feeds a fight with recorded bytes: a replay, or a match that is watched while it is fought.</summary>
public sealed class PlayerReplayController(PlayerController player, Func<IReadOnlyList<byte>> getInputs) : IPlayerUpdateController
{
    /// <summary>How many steps a spectator stays behind what has arrived.</summary>
    public int DelaySteps { get; init; }

    int currentNetworkFrame;
    bool isRoundStarted;
    bool isEndReached;

    public void UseCard(string cardID, bool isExtraCard) { }
    public void Move(BattleMovementType direction) { }

    public void SendStartRoundSignal()
    {
        player.Gameplay.OnReceivedStartRoundSignal();
        currentNetworkFrame = 0;
        isEndReached = false;
        isRoundStarted = true;
    }

    public void FixedStep()
    {
        // What a paused fight does not take must not be lost.
        if (player.Gameplay.IsPaused)
            return;
        var input = new InputData();
        if (isRoundStarted && !isEndReached)
        {
            var inputs = getInputs();
            var isComplete = inputs.Count > 0 && inputs[^1] == NetInput.RoundEndTag;
            // Without data the fight waits.
            if (currentNetworkFrame >= inputs.Count - (isComplete ? 0 : DelaySteps))
                return;
            var data = inputs[currentNetworkFrame++];
            isEndReached = data == NetInput.RoundEndTag;
            if (!isEndReached)
                input = InputData.ConvertFromNetwork(data, player.Deck);
        }
        player.Gameplay.SetNetworkInput(MainGameplayManager.StepTime, input, player.IsMasterClient);
    }
}
