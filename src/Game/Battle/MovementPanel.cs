using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.BattleUI;

/// <summary>Walks the player's fighter while a button or its key is held. Forward wins over backward.</summary>
public sealed class MovementPanel : Component
{
    const float WallFade = .2f, WallAlpha = .3f;

    [Element] Panel wall = null!;
    PlayerController? player;

    [Element] public MovementButton BackwardButton { get; private set; } = null!;
    [Element] public MovementButton ForwardButton { get; private set; } = null!;

    /// <summary>Set by the tutorial to restrict the directions.</summary>
    public Func<BattleMovementType, bool>? IsAllowed { get; set; }

    protected override void OnWake()
    {
        var loop = BattleLoop.Instance;
        // As late as possible, so that the coming step takes what is held now.
        WhileAlive(Send, on => loop.Stepping += on, off => loop.Stepping -= off);
    }

    public void Init(PlayerController player)
    {
        this.player = player;
        wall.Alpha = 0;
    }

    void Send()
    {
        // During auto-play the computer controls the movement.
        if (player is not { AI: not { IsEnabled: true } } || !IsActive)
            return;
        player.SetMovementDirection(ForwardButton.IsHeld ? BattleMovementType.Forward
            : BackwardButton.IsHeld ? BattleMovementType.Backward : BattleMovementType.None);
    }

    protected override void OnFrame()
    {
        if (player == null)
            return;
        var isAtWall = player.Gameplay.BattleRange.IsBorderReached(player);
        BackwardButton.Interactable = !isAtWall && IsAllowed?.Invoke(BattleMovementType.Backward) != false;
        ForwardButton.Interactable = IsAllowed?.Invoke(BattleMovementType.Forward) != false;
        wall.Alpha += Math.Clamp((isAtWall ? WallAlpha : 0) - wall.Alpha, -1, 1) * Math.Min(1, Clock.Delta / WallFade * 3);
    }
}
