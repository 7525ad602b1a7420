namespace Quenvar.Lirra.Battle;

/// <summary>Feeds a fighter of a match between two machines. The player's input goes to the lockstep, which steps the fight.</summary>
public sealed class NetworkPlayerController : IPlayerUpdateController
{
    readonly PlayerController player;
    readonly Lockstep lockstep;
    InputData input;
    bool isStarted;

    NetworkPlayerController(PlayerController player, Lockstep lockstep)
    {
        this.player = player;
        this.lockstep = lockstep;
        if (player.IsMyController)
            lockstep.SyncedInput += OnSyncedInput;
    }

    /// <summary>Binds both fighters of a fight to the lockstep, which runs from now on.</summary>
    public static void Initialize(MainGameplayManager gameplay, Lockstep lockstep)
    {
        gameplay.Master.Source = new NetworkPlayerController(gameplay.Master, lockstep);
        gameplay.Slave.Source = new NetworkPlayerController(gameplay.Slave, lockstep);
        var isLocalMaster = gameplay.Setup.IsLocalMaster;
        lockstep.SyncedStart += () =>
        {
            gameplay.OnReceivedStartRoundSignal();
            gameplay.OnReceivedStartRoundSignal();
        };
        lockstep.SyncedUpdate += (local, remote, frame) =>
            gameplay.OnSyncUpdate(isLocalMaster ? local : remote, isLocalMaster ? remote : local, frame);
        lockstep.CleanUp(false);
        lockstep.Enable();
    }

    /// <summary>The opponent left and the computer takes over. A round for which this player was ready begins.</summary>
    public static void SwitchToSingleBattle(MainGameplayManager gameplay, string? difficulty, int seed)
    {
        if (gameplay.MyController.Source is not NetworkPlayerController mine)
            return;
        mine.lockstep.Disable();
        gameplay.SwitchToSingleBattle(mine.player.IsMasterClient ? mine.input : default, difficulty, seed);
        if (mine.lockstep.IsStarting)
            gameplay.SendStartRoundSignal();
    }

    public void UseCard(string cardID, bool isExtraCard)
    {
        Check.That(player.IsMyController, "Sending card from non-local client!");
        input.SetCardInput(cardID, isExtraCard);
    }

    public void Move(BattleMovementType direction) => input.SetMoveInput(direction);

    public void SendStartRoundSignal()
    {
        if (!player.IsMyController)
            return;
        isStarted = true;
        lockstep.StartSimulation();
    }

    public void FixedStep()
    {
        if (player.IsMyController)
            lockstep.FixedStep();
    }

    void OnSyncedInput()
    {
        if (!isStarted)
            return;
        lockstep.SetInput(input.ConvertToNetworkInput(player.Deck));
        input.Consume();
    }
}
