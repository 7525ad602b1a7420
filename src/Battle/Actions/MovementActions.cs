/*
 * Moves the fighter by playing walk animations, either on the player's input or by itself while
 * idle. Walk reads the held direction in SetMovement, which starts, renews or ends the step, and
 * OnUpdate ends it when no input renews it in time. The distance walked is measured from the
 * transform and reported per direction. Idle switches between standing and walking in by the
 * distance to the opponent.
 */
namespace Quenvar.Lirra.Battle;

/// <summary>Walks for 0.1 s. Each further movement input restarts that time.</summary>
public sealed class Walk : PlayerBattleAction
{
    static readonly FP maxMoveDuration = FP.FromRaw(429496736);

    BattleMovementType currentDirection;
    FP currentMoveDuration;
    FP movementSpeed;
    /// <summary>
    /// Where the distance not yet reported begins; ReportDistance moves it forward, so no stretch
    /// is counted twice.
    /// </summary>
    FP startPosition;

    protected override void OnStart()
    {
        currentDirection = BattleMovementType.None;
        startPosition = Animation.Transform.LocalPosition.Z;
        SetMovement();
    }

    /// <summary>Ends the walk, or goes on in the direction that the player holds.</summary>
    public void SetMovement()
    {
        var direction = Player.MoveDirection;
        if (direction == BattleMovementType.None || (direction == BattleMovementType.Backward && Range.IsBorderReached(Player)))
        {
            NextAction();
            return;
        }
        currentMoveDuration = FP.Zero;
        var speed = GetMovementSpeed();
        if (direction != currentDirection)
        {
            // Reported before currentDirection changes, so that the distance so far counts for the
            // old direction.
            ReportDistance();
            currentDirection = direction;
            PlayAnimation(direction == BattleMovementType.Forward ? AnimationState.WalkForward : AnimationState.WalkBackward,
                new() { SpeedRatio = speed });
        }
        else if (speed != movementSpeed)
        {
            // In the same direction only the speed ratio changes, and the running animation is not
            // started again.
            Animation.ApplayCurrentStateParams(Animation.CurrentStateParams with { SpeedRatio = speed });
        }
        movementSpeed = speed;
    }

    /// <summary>Slower while the fighter pushes against the opponent.</summary>
    FP GetMovementSpeed()
    {
        var speed = FP.One + Player.PerkController.EffectValues[PerkEffectValueKeys.ForwardMovementSpeed];
        return currentDirection == BattleMovementType.Forward && IsInRange(BattleRange.DefaultRange) ? speed * GetPushingSpeed() : speed;
    }

    /// <summary>
    /// A multiplier that depends on the weapon. Weapons other than the two named use the sword and
    /// shield value, and a value of zero or less becomes one half.
    /// </summary>
    FP GetPushingSpeed()
    {
        var config = Player.Gameplay.Setup.Data.GameConfigLive;
        var weapon = Player.PlayerBattleData.Weapon;
        var speed = weapon == WeaponType.GreatWeapon ? config.GreatWeaponPushingSpeedMultiplier
            : weapon == WeaponType.LongSword ? config.LongSwordPushingSpeedMultiplier : config.SwordAndShieldPushingSpeedMultiplier;
        return speed.Raw > 0 ? speed : FP.Half;
    }

    protected override void OnUpdate(FP deltaTime)
    {
        // Time is scaled by speed, so a faster step ends sooner: at speed 2 the 0.1 s are used up
        // after 0.05 s, at one half after 0.2 s.
        currentMoveDuration += deltaTime * movementSpeed;
        if (currentMoveDuration >= maxMoveDuration)
            NextAction();
    }

    protected override void OnEnd() => ReportDistance();

    void ReportDistance()
    {
        var position = Animation.Transform.LocalPosition.Z;
        if (position != startPosition)
            Player.RaiseWalked(currentDirection, FPMath.Abs(position - startPosition));
        startPosition = position;
    }
}

/// <summary>Stands, and walks in by itself when the opponent is too far away.</summary>
public sealed class Idle : PlayerBattleAction
{
    AnimationState current;

    protected override void OnStart() => Play(AnimationState.Idle);

    /// <summary>
    /// Records the animation even for a dead fighter, for which nothing is played.
    /// </summary>
    void Play(AnimationState animation)
    {
        current = animation;
        if (!Player.BattleController.IsDead)
            PlayAnimation(animation);
    }

    protected override void OnUpdate(FP deltaTime)
    {
        ((PlayerStateIdle)BattleState).UpdateRunTime(deltaTime);
        var config = Player.Gameplay.Setup.Data.GameConfigLive;
        // Walking in starts outside the maximum range and stops inside the default range. With a
        // larger maximum, the gap between them keeps the fighter from switching back and forth at
        // one border.
        if (current == AnimationState.Idle && !IsInRange(config.PlayersMaxRangeFP * BattleRange.BlockRange))
            Play(AnimationState.WalkForward);
        else if (current != AnimationState.Idle && IsInRange(config.PlayersDefaultRangeFP * BattleRange.BlockRange))
            Play(AnimationState.Idle);
    }
}
