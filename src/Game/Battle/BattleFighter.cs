using System.Numerics;
using Quenvar.Engine;
using Quenvar.Forge;
using Quenvar.Lirra.Appearance;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Data;
using Quenvar.Lirra.Fighters;
using Quenvar.Numerics;

namespace Quenvar.Lirra.Battles;

/// <summary>The figure of one fighter: does what the simulated body does, never more than a step behind it.</summary>
public sealed class BattleFighter : Component
{
    const float FlashDuration = .12f;

    PlayerController? player;
    AnimationController? body;
    float stepTime, pendingTime;
    float position, positionBefore;
    float flash;

    public Avatar Avatar { get; private set; } = null!;
    public PlayerController Player => player!;

    /// <summary>The player's own fighter stands on the left and looks to the right.</summary>
    public bool IsLeft => player!.IsMyController;

    /// <summary>Where he stands on the line of the fight, as it is shown now.</summary>
    public float X { get; private set; }

    protected override void OnWake() => Avatar = Object.Add<Avatar>();

    public void Follow(PlayerController player, Look look)
    {
        Leave();
        this.player = player;
        body = player.AnimationController;
        body.StateEntered += OnStateEntered;
        body.TimeAdvanced += OnTimeAdvanced;
        player.PlayerBattleState.GotHit += OnGotHit;
        Placement.LocalScale = new(IsLeft ? 1 : -1, 1, 1);
        Avatar.Wear(look);
        Avatar.Dressed += OnDressed;
        Avatar.Face.StartIdle();
        if (Avatar.IsReady)
            OnDressed();
    }

    void Leave()
    {
        if (player == null)
            return;
        body!.StateEntered -= OnStateEntered;
        body.TimeAdvanced -= OnTimeAdvanced;
        player.PlayerBattleState.GotHit -= OnGotHit;
        Avatar.Dressed -= OnDressed;
        player = null;
    }

    protected override void OnDestroy() => Leave();

    void OnDressed()
    {
        // The fight's own steps move him on.
        Avatar.Animator!.Enabled = false;
        position = positionBefore = ReadPosition();
        Avatar.Animator.Place(IsLeft ? position : -position);
        OnStateEntered(body!.CurrentState == AnimationState.None ? AnimationState.Idle : body.CurrentState, body.CurrentStateParams);
    }

    /// <summary>The master stands on the low side of the arena, but the player's own fighter always on the left of the picture.</summary>
    float ReadPosition()
    {
        var z = (float)body!.Transform.LocalPosition.Z;
        return player!.IsMasterClient == IsLeft ? z : -z;
    }

    internal void BeginStep()
    {
        positionBefore = position;
        stepTime = 0;
    }

    void OnStateEntered(AnimationState state, AnimStateParams parameters)
    {
        if (Avatar.Animator is not { } animator)
            return;
        animator.Play(FighterMotion.GetClipName(state, parameters, 'm'), (float)parameters.BlendingTime);
        pendingTime = 0;
    }

    void OnTimeAdvanced(FP seconds)
    {
        stepTime = (float)seconds;
        pendingTime += stepTime;
    }

    void OnGotHit(BattleHitInfo hit)
    {
        flash = FlashDuration;
        Avatar.Face.SetExpressionBicubic(FaceExpression.Hit, .05f, 100);
    }

    /// <param name="part">How much of the last step has passed.</param>
    internal void Show(float part)
    {
        var now = ReadPosition();
        // Whoever is put elsewhere, as before a round, does not slide there.
        if (MathF.Abs(now - positionBefore) > 1)
            positionBefore = now;
        position = now;
        X = float.Lerp(positionBefore, now, part);
        Placement.LocalPosition = new(X, 0, 0);

        var animator = Avatar.Animator!;
        animator.Travel = IsLeft ? X : -X;
        var seconds = Math.Max(0, pendingTime - stepTime * (1 - part));
        pendingTime -= seconds;
        animator.Advance(seconds);

        flash = Math.Max(0, flash - Clock.Delta);
        Avatar.Fighter!.Model.Flash = flash / FlashDuration;
    }

    /// <summary>Where a bone is on the stage.</summary>
    public Vector3 Find(Bone bone) => Vector3.Transform(Avatar.Animator?.Body[bone] ?? new(0, 1, 0), Placement.World);
}
