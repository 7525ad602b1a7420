using Quenvar.Forge;
using Quenvar.Lirra.Arenas;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Effects;
using Quenvar.Lirra.Fighters;
using Quenvar.Numerics;

namespace Quenvar.Lirra.BattleUI;

/// <summary>Shows one fighter: its avatar follows the simulated body, at most one step behind.</summary>
public sealed class BattleFighter : Component
{
    const float FlashDuration = .12f, HurtDuration = .5f, OutcomeBlend = .25f, ActionBlend = .09f;

    /// <summary>Metres by which a fighter of double size stands further back, because his attacks reach further.</summary>
    const float SetbackPerScale = 1.1f;

    /// <summary>Metres between fighters of human size below which they hold their weapons back, so that these do not cross.</summary>
    const float NearDistance = 2.2f, NearMargin = .25f;

    PlayerController? player;
    AnimationController body = null!;
    AvatarShadow shadow = null!;
    SideMark side = null!;
    char gender;
    float stepTime, pendingTime;
    float position, positionBefore;
    float flash;
    bool isPerforming;

    /// <summary>The idle clip between two rounds, which shows who won the last one. Null during a round, and for a draw on time.</summary>
    string? outcome;

    public Avatar Avatar { get; private set; } = null!;
    public FighterSounds Sounds { get; private set; } = null!;
    public PlayerController Player => player!;
    public BattleFighter Other { get; private set; } = null!;
    public BattleFXController Effects { get; private set; } = null!;
    public FXController FX { get; private set; } = null!;

    /// <summary>The player's own fighter stands on the left and looks to the right.</summary>
    public bool IsLeft => player!.IsMyController;
    public float Facing => IsLeft ? 1 : -1;

    /// <summary>The shown position on the line of the fight.</summary>
    public float X { get; private set; }

    /// <summary>1 for human size.</summary>
    public float Size => Avatar.Override?.Scale ?? 1;

    internal float Setback => (Size - 1) * SetbackPerScale;

    /// <summary>The range of the current attack; null without one.</summary>
    internal float? Range { get; private set; }

    protected override void OnWake()
    {
        Avatar = Object.Add<Avatar>();
        Sounds = Object.Add<FighterSounds>();
        Avatar.Dressed += OnDressed;
        shadow = new(Avatar);
        side = new(Avatar);
    }

    internal void Follow(PlayerController player, BattleFighter other, FightStage arena, BattleSoundManager sounds, Look look)
    {
        look = Avatar.Override?.Apply(look) ?? look;
        this.player = player;
        Other = other;
        body = player.AnimationController;
        gender = look.Body == "female" ? 'f' : 'm';
        StopPerforming();
        RemoveFromStage();
        FX = new(Avatar, arena.Effects, arena.Dust);
        arena.Stage.Effects.AddRange(shadow, side);
        body.StateEntered += OnStateEntered;
        body.TimeAdvanced += OnTimeAdvanced;
        body.AnimationEventTriggered += OnAnimationEvent;
        player.PlayerBattleState.GotHit += OnGotHit;
        player.Gameplay.RoundInit += () =>
        {
            PlaceAtBody();
            Resume(0);
        };
        player.Gameplay.RoundEnded += OnRoundEnded;
        Effects = new(this, arena);
        Sounds.Follow(this, sounds, look);
        Placement.LocalScale = new(Facing, 1, 1);
        Avatar.Stage = arena.Stage;
        Avatar.Wear(look);
        if (Avatar.Override?.Aura is { } aura)
            FX.Auras.Show(aura);
        if (Avatar.IsReady)
            OnDressed();
    }

    /// <summary>Removes the shadow, the trail and the auras from the stage, which may outlive the fight.</summary>
    internal void RemoveFromStage()
    {
        FX?.Dispose();
        Avatar.Stage?.Effects.RemoveAll(effect => effect == shadow || effect == side);
    }

    /// <summary>Ends a performance, and follows the simulated body again.</summary>
    internal void Resume(float blend)
    {
        StopPerforming();
        var state = body.CurrentState == AnimationState.None ? AnimationState.Idle : body.CurrentState;
        OnStateEntered(state, body.CurrentStateParams with { BlendingTime = (FP)blend });
    }

    void OnDressed()
    {
        if (player == null)
            return;
        // The steps of the fight advance the animator.
        Avatar.Animator!.Enabled = false;
        PlaceAtBody();
        OnStateEntered(body.CurrentState == AnimationState.None ? AnimationState.Idle : body.CurrentState, body.CurrentStateParams);
    }

    /// <summary>Puts the fighter where his simulated body is. His feet do not step there.</summary>
    void PlaceAtBody()
    {
        position = positionBefore = ReadPosition();
        Avatar.Animator?.Place((position - Facing * Setback) * Facing / Size);
    }

    /// <summary>The master client's fighter stands on the negative side, but the player's own one always shows on the left.</summary>
    float ReadPosition() => player!.Gameplay.TimerStateMachine == null ? -Facing * (float)BattleRange.BlockRange
        : (float)body.Transform.LocalPosition.Z * (player!.IsMasterClient == IsLeft ? 1 : -1);

    internal void BeginStep()
    {
        positionBefore = position;
        stepTime = 0;
    }

    void OnRoundEnded(BattleRoundResult mine, BattleRoundResult enemy)
    {
        var result = IsLeft ? mine : enemy;
        // When both have died, both lie on the ground, also the one whose last hit would leave him standing.
        outcome = !result.RoundDraw ? result.RoundWon ? "Victory" : "Defeat"
            : !player!.BattleController.IsDead ? null
            : FighterMotion.GetClipName(AnimationState.GetHit, AnimStateParams.Default with { Strength = HitStrength.Knockdown }, gender);
        if (body.CurrentState is AnimationState.Idle or AnimationState.WalkForward or AnimationState.WalkBackward)
            OnStateEntered(AnimationState.Idle, AnimStateParams.Default);
    }

    void OnStateEntered(AnimationState state, AnimStateParams parameters)
    {
        if (isPerforming || Avatar.Animator is not { } animator)
            return;
        Avatar.UnfreezeWeapon();
        var clip = state == AnimationState.Idle && outcome != null ? outcome : FighterMotion.GetClipName(state, parameters, gender);
        // Actions blend in quickly, so that a played card shows at once. Only the return to idle uses the full blend.
        var blend = state == AnimationState.Idle ? (float)parameters.BlendingTime : Math.Min((float)parameters.BlendingTime, ActionBlend);
        animator.Play(clip, clip == outcome ? OutcomeBlend : blend);
        // A fighter who dies on the ground does not fall, so the fall's sounds and effects are left out.
        var move = player!.BattleController.IsDead && animator.State.EndsWith("_Lying", StringComparison.Ordinal) ? null
            : FighterMotion.FindMove(player.Gameplay.Setup.Moves, animator.Weapon.Name, clip);
        Range = move?.Range > 0 ? (float)move.Range : null;
        Sounds.OnStateEntered(state, move);
        FX.LoadFX(move);
        pendingTime = 0;
    }

    void OnAnimationEvent(AnimationEvent item, AnimationInfo? info)
    {
        if (item.EventType == AnimationEventType.WeaponFreezeStart && !isPerforming)
            Avatar.FreezeWeapon();
        else if (item.EventType == AnimationEventType.WeaponFreezeEnd)
            Avatar.UnfreezeWeapon();
    }

    void OnTimeAdvanced(FP seconds)
    {
        stepTime = (float)seconds;
        pendingTime += stepTime;
    }

    void OnGotHit(BattleHitInfo hit)
    {
        if (hit.BlockResult != BlockResultType.Blocked)
            ShowPain();
    }

    /// <summary>Flashes the body and, unless a performance animates the face, shows a grimace.</summary>
    public void ShowPain()
    {
        flash = FlashDuration;
        if (!isPerforming)
            Avatar.Face.SetExpressionBicubic(FaceExpression.Hit, .05f, 100);
    }

    /// <summary>Plays a clip outside the simulation, such as an emote, until the next round.</summary>
    /// <param name="x">The position on the line of the fight; null for the simulated one.</param>
    /// <param name="turn">Degrees from the line of the fight towards the viewer.</param>
    public void Perform(string clip, float? x = null, float blend = 0, float turn = 0)
    {
        isPerforming = true;
        Avatar.UnfreezeWeapon();
        X = x ?? ReadPosition() - Facing * Setback;
        Placement.LocalEuler = new(0, -turn * Facing, 0);
        Avatar.Face.ResetExpressions();
        Avatar.Animator!.Place(X * Facing / Size);
        Avatar.Animator.Play(clip, blend);
        FX.LoadFX();
    }

    /// <summary>Also resets what an aborted battle has left, because this object serves every battle.</summary>
    void StopPerforming()
    {
        isPerforming = false;
        outcome = null;
        Avatar.ShowsWeapon = true;
        Placement.LocalEuler = default;
        Avatar.Face.StartIdle();
    }

    /// <summary>Returns the simulated position, interpolated between the last two steps.</summary>
    /// <param name="part">How much of the last step has passed.</param>
    internal float Locate(float part)
    {
        position = ReadPosition();
        // A jump, as before a round, is not interpolated.
        if (MathF.Abs(position - positionBefore) > 1)
            positionBefore = position;
        return float.Lerp(positionBefore, position, part);
    }

    /// <param name="shown">How much of the movement that is not yet shown this frame shows.</param>
    internal void Show(float x, float part, float shown)
    {
        if (isPerforming)
            Avatar.Animator!.Advance(Clock.Delta);
        else
            FollowBody(x, part, shown);
        Placement.LocalPosition = new(X, 0, 0);
        FX.Advance(player!.Gameplay.IsPaused ? 0 : Clock.Delta);
        side.Update(IsLeft, !isPerforming, Clock.Delta);
        if (flash > 0 && (flash -= Clock.Delta) <= 0 && !isPerforming)
            Avatar.Face.ResetExpressionsBicubic(HurtDuration);
        Avatar.Fighter!.Model.Flash = Math.Max(0, flash / FlashDuration) * .6f;
    }

    void FollowBody(float x, float part, float shown)
    {
        X = float.Lerp(X, x - Facing * Setback, shown);
        var animator = Avatar.Animator!;
        animator.Travel = X * Facing / Size;
        var distance = 2 * MathF.Abs(Other.X - X) / (Size + Other.Size);
        animator.IsNear = distance < NearDistance + (animator.IsNear ? NearMargin : 0);
        var seconds = Math.Max(0, pendingTime - stepTime * (1 - part)) * shown;
        pendingTime -= seconds;
        // Before the first round there are no steps, so the clock advances the idle clip.
        animator.Advance(player!.Gameplay.TimerStateMachine == null ? Clock.Delta : seconds);
        Sounds.Advance(animator);
    }

    /// <summary>Where a bone is on the stage.</summary>
    public Vector3 Find(Bone bone) => Vector3.Transform(Avatar.Animator!.Body[bone], Avatar.Place);
}
