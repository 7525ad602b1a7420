/*
 * Supplies the rules that AnimationController consults when a state starts or ends, plus the clip
 * names for the picture. On entry, GoToState takes the reaction to a killing or repeated knockdown
 * from the tables here, a cross-fade that overrides the requested one, and the check for states
 * that need a real direction. When a move ends and its parameters allow a follow-up, GetNextState
 * picks the state to queue. ConvertToTrigger builds a name from the state and its parameters, so
 * it needs the parameters as GoToState adjusted them, not as they were requested.
 */
using System.Collections.Frozen;

namespace Quenvar.Lirra.Battle;

/// <summary>Rules for how animation states follow and replace each other.</summary>
public static class AnimationModifiers
{
    /// <summary>
    /// Used for the stance a fighter returns to after a blocked hit. The BlockLoop strength makes
    /// ConvertToTrigger pick the looping clip, such as "BlockLoop" instead of "Block".
    /// </summary>
    static readonly AnimStateParams blockLoop = new() { Strength = HitStrength.BlockLoop, LoopOnly = true };

    /// <summary>The reaction to a killing hit, by the reaction that the hit would have otherwise.</summary>
    public static FrozenDictionary<HitStrength, HitStrength> ToDead { get; } = new Dictionary<HitStrength, HitStrength>
    {
        [HitStrength.Light] = HitStrength.Dead,
        [HitStrength.Medium] = HitStrength.Dead,
        [HitStrength.Heavy] = HitStrength.Dead,
        [HitStrength.Knockdown] = HitStrength.KnockdownDead,
        [HitStrength.Knockback] = HitStrength.KnockdownDead,
        [HitStrength.MidAirKnockdown] = HitStrength.MidAirKnockdownDead,
        [HitStrength.Shank] = HitStrength.ShankDead,
        [HitStrength.DoubleKnockdown] = HitStrength.KnockdownDead,
        [HitStrength.StabEnd] = HitStrength.StabDead,
    }.ToFrozenDictionary();

    /// <summary>
    /// AnimationController checks both the running and the incoming strength against this list: a
    /// fighter in Knockdown who is hit with MidAirKnockdown gets DoubleKnockdown. It also decides
    /// which blocked, defence-breaking hits keep their strength; Knockback is not listed, so it
    /// turns into BlockBreak.
    /// </summary>
    public static HitStrength[] KnockdownStates { get; } =
        [HitStrength.Knockdown, HitStrength.DoubleKnockdown, HitStrength.MidAirKnockdown];

    /// <summary>Reactions that look the same from every side.</summary>
    static readonly HitStrength[] hitWithoutDirection =
    [
        HitStrength.Knockdown, HitStrength.Knockback, HitStrength.MidAirKnockdown, HitStrength.Shank, HitStrength.DoubleKnockdown,
        HitStrength.KnockdownEnd, HitStrength.KnockdownDead, HitStrength.MidAirKnockdownDead, HitStrength.ShankDead,
        HitStrength.BlockBreak, HitStrength.Stab, HitStrength.StabEnd, HitStrength.StabDead,
    ];

    /// <summary>Reactions that last until another state is requested.</summary>
    static readonly HitStrength[] lasting =
    [
        HitStrength.Dead, HitStrength.KnockdownDead, HitStrength.MidAirKnockdownDead, HitStrength.ShankDead,
        HitStrength.Stab, HitStrength.StabDead, HitStrength.Knockdown, HitStrength.DoubleKnockdown,
    ];

    /// <summary>
    /// A new attack state has to be added here, or IsAttackingState stays false while it runs. The
    /// states returned by GetFailState are absent, so a fighter stops counting as attacking once
    /// its failed attack switches to one of them.
    /// </summary>
    static readonly AnimationState[] attackingStates =
    [
        AnimationState.Flurry, AnimationState.FrontKick, AnimationState.FullSlow, AnimationState.HeavyStrike, AnimationState.LeapStrike,
        AnimationState.Strike, AnimationState.InsertStrike, AnimationState.QuickStrike, AnimationState.Sweep, AnimationState.TwoStrike,
        AnimationState.Stab, AnimationState.Reversal, AnimationState.Charge, AnimationState.Bloodletting, AnimationState.Bleedout,
        AnimationState.Poke, AnimationState.ShankGrabed, AnimationState.HandleJab, AnimationState.HomerunSwing, AnimationState.LandSpike,
        AnimationState.Launch, AnimationState.UnstoppableSwing, AnimationState.Whirlwind, AnimationState.WildSwing,
        AnimationState.ChargeUpStrike, AnimationState.ToeStab, AnimationState.BlowBack, AnimationState.ShieldBash, AnimationState.Headbutt,
        AnimationState.LightingStrike, AnimationState.SonicStrike, AnimationState.SonicSwarm, AnimationState.DownwardStrike,
        AnimationState.DragonAssault, AnimationState.DragonRising, AnimationState.Opportunist, AnimationState.PivotalStrike,
        AnimationState.Shank, AnimationState.FlashblockHit,
    ];

    /// <summary>
    /// A tenth of a second, half the default of AnimStateParams. GoToState applies it when entering
    /// one of these states and also when leaving one for a state without its own time. MoveCompiler
    /// lengthens the CreateDistance curve by the same 100 milliseconds, so the two must change
    /// together.
    /// </summary>
    static readonly FP walkBlendingTime = FP.Ratio(1, 10);

    /// <summary>States whose picture differs by direction; they know no "middle".</summary>
    public static bool IsDirectional(AnimationState state) => state is AnimationState.Parry or AnimationState.OffBalance;

    public static bool IsAttacking(AnimationState state) => attackingStates.AsSpan().Contains(state);

    /// <summary>The cross-fade of a state that has its own.</summary>
    public static FP? GetCustomBlendingTime(AnimationState state) =>
        state is AnimationState.WalkForward or AnimationState.CreateDistance or AnimationState.WalkBackward ? walkBlendingTime : null;

    /// <summary>What an attack that failed shows instead of its end.</summary>
    public static AnimationState GetFailState(AnimationState state) => state switch
    {
        AnimationState.Flurry => AnimationState.FlurryStabFail,
        AnimationState.Opportunist => AnimationState.OpportunistStabFail,
        AnimationState.Stab => AnimationState.StabFail,
        AnimationState.Bloodletting => AnimationState.BloodlettingStabFail,
        AnimationState.Shank => AnimationState.ShankStabFail,
        AnimationState.DownwardStrike => AnimationState.DownwardStrikeFail,
        _ => AnimationState.Idle,
    };

    /// <summary>The state that follows the end of a move; none if the fighter keeps its last pose.</summary>
    public static (AnimationState State, AnimStateParams Params) GetNextState(
        AnimationState blockStance, AnimationState current, AnimStateParams parameters)
    {
        // Queuing None leaves NextState empty, so UpdateNetworkTime switches nothing and the pose
        // holds until a state is requested. A fighter in Knockdown therefore gets up only on such
        // a request.
        if (current == AnimationState.GetHit && lasting.AsSpan().Contains(parameters.Strength))
            return (AnimationState.None, AnimStateParams.Default);
        // The stance is the one ApplyModifiers recorded when the hit was blocked. Before any block
        // it is Idle, which fails this test and falls through to the ordinary follow-up.
        if (current == AnimationState.GetHit && parameters.Strength == HitStrength.Block &&
            blockStance is AnimationState.Block or AnimationState.DefensivePosture)
            return (blockStance, blockLoop);
        // UIState keeps IsUIAnimation set, so IdleUI is followed by IdleUI again rather than by
        // the battle Idle. None of these follow-ups carries a payload, so
        // LayeredAnimationController ignores their events.
        return parameters.IsUIAnimation ? (AnimationState.IdleUI, AnimStateParams.UIState) : (AnimationState.Idle, AnimStateParams.Default);
    }

    /// <summary>The name of the clip that shows a state; menus have their own for each gender.</summary>
    public static string ConvertToTrigger(AnimationState state, AnimStateParams parameters, char genderCode) => state switch
    {
        AnimationState.Parry or AnimationState.OffBalance => $"{state}_{parameters.Direction}",
        AnimationState.GetHit when hitWithoutDirection.Contains(parameters.Strength) => $"{state}_{parameters.Strength}",
        AnimationState.GetHit => $"{state}_{parameters.Strength}_{parameters.Direction}",
        AnimationState.IdleUI or AnimationState.PosesUI or AnimationState.SkinUI => $"{state}_{genderCode}",
        AnimationState.Block or AnimationState.DefensivePosture when parameters.Strength == HitStrength.BlockLoop => $"{state}Loop",
        AnimationState.Stun when parameters.Strength == HitStrength.StunLoop => "StunLoop",
        _ => state.ToString(),
    };
}
