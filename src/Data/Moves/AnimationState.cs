/*
 * Names the states, weapon sets and hits in which fights and animations are described. Move.State
 * first parses a move's action as an AnimationState name, with case mattering, and only then tries
 * the card types, so renaming a member breaks the moves that refer to it.
 */
namespace Quenvar.Lirra.Data;

/// <summary>The animation states of a fighter.</summary>
public enum AnimationState
{
    /// <summary>
    /// The numbers run from 0 in this order, so a state that was not set reads as Idle and not as
    /// None, which comes last.
    /// </summary>
    Idle, Block, Dodge, Flurry, FrontKick, FullSlow, Healing, HeavyStrike, LeapStrike, Parry, Strategize, Strike,
    CreateDistance, InsertStrike, WalkForward, WalkBackward, GetHit, Stun, OffBalance, FirstAid, Taunt, BlowBack, Sweep,
    ShieldBash, QuickStrike, TwoStrike, Stab, Reversal, Charge, Bloodletting, Bleedout, Poke, ShankGrabed, Guts,
    ShieldBang, SafeRetreat, SafeApproach, SimpleParry, PushingParry, Flashblock, Reflect, AllIn, BarbaricRoar,
    ChargeUpStrike, DefensivePosture, Determined, HandleJab, HomerunSwing, LandSpike, Launch, Sacrifice, Soak, ToeStab,
    UnstoppableSwing, Whirlwind, WildSwing, AggressiveParry, DownwardStrike, DragonAssault, DragonRising, FlurryDodge,
    Focus, Fortify, Opportunist, PivotalStrike, SonicStrike, SonicSwarm, Swiftness, LightingStrike, Headbutt, Sharpen,
    SafeRetreatNoAttack, Shank, FlashblockHit, IdleUI, ShankStabFail, IntroTransit, FlurryStabFail, OpportunistStabFail,
    BloodlettingStabFail, StabFail, DownwardStrikeFail, PosesUI, SkinUI, None,
}

/// <summary>The set of moves that a weapon type fights with.</summary>
public enum AnimationWeaponSet { SAS, LS, Axe }

/// <summary>The direction of a hit.</summary>
[JsonConverter(typeof(JsonStringEnumConverter<HitDirection>))]
public enum HitDirection { None = -1, Down, Up, Left, Right, Middle }

/// <summary>The strength of a hit, which selects the reaction.</summary>
public enum HitStrength
{
    /// <summary>
    /// Starting at -1 keeps Light at 0, Medium at 1 and Heavy at 2; an unset value is therefore
    /// Light.
    /// </summary>
    None = -1,
    Light, Medium, Heavy, Knockdown, Knockback, MidAirKnockdown, Shank, Stab, StabEnd, KnockdownEnd,
    Dead, DoubleKnockdown, KnockdownDead, MidAirKnockdownDead, ShankDead, Block, BlockBreak, BlockLoop, StabDead, StunLoop,
}
