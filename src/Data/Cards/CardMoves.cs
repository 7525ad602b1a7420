/*
 * Ties the move names in card data to the animations that play them, in one enumeration each for
 * attacks, defences and supports. CardActionsConfig holds one optional move of each kind, and its
 * GetAnimationState picks the one that fits the card's type and reads AnimationState from it.
 * CardDefenseCategory stands apart: it has no animation and names the families by which an attack
 * ignores or breaks defences. A move's text and its AnimationState are set separately, so neither
 * can be worked out from the other.
 */
namespace Quenvar.Lirra.Data;

/// <summary>The moves of attack cards, and the counters of defences.</summary>
public sealed class CardAttackType : QVStringEnum<CardAttackType>
{
    public static readonly CardAttackType Flurry = new("Flurry", AnimationState.Flurry);
    public static readonly CardAttackType FrontKick = new("FrontKick", AnimationState.FrontKick);
    public static readonly CardAttackType FullSlow = new("FullSlow", AnimationState.FullSlow);
    public static readonly CardAttackType HeavyStrike = new("HeavyStrike", AnimationState.HeavyStrike);
    public static readonly CardAttackType LeapStrike = new("LeapStrike", AnimationState.LeapStrike);
    public static readonly CardAttackType Strike = new("Strike", AnimationState.Strike);
    public static readonly CardAttackType InsertStrike = new("InsertStrike", AnimationState.InsertStrike);
    /// <summary>
    /// The animation is spelled BlowBack, with a capital B that the field and the text lack.
    /// </summary>
    public static readonly CardAttackType Blowback = new("Blowback", AnimationState.BlowBack);
    public static readonly CardAttackType QuickStrike = new("QuickStrike", AnimationState.QuickStrike);
    public static readonly CardAttackType Sweep = new("Sweep", AnimationState.Sweep);
    /// <summary>
    /// The text has a small s, unlike the field and the animation, so a search for the field's name
    /// misses it in the card data.
    /// </summary>
    public static readonly CardAttackType TwoStrike = new("Twostrike", AnimationState.TwoStrike);
    /// <summary>
    /// CardGetHitType has a Stab too, as it has a Shank: there it is the opponent's reaction, here
    /// the attacker's move.
    /// </summary>
    public static readonly CardAttackType Stab = new("Stab", AnimationState.Stab);
    public static readonly CardAttackType Reversal = new("Reversal", AnimationState.Reversal);
    public static readonly CardAttackType Charge = new("Charge", AnimationState.Charge);
    public static readonly CardAttackType Bloodletting = new("Bloodletting", AnimationState.Bloodletting);
    public static readonly CardAttackType Bleedout = new("Bleedout", AnimationState.Bleedout);
    /// <summary>
    /// The one attack that sets attackWhileBlocking; for the others the flag stays false.
    /// </summary>
    public static readonly CardAttackType Poke = new("Poke", AnimationState.Poke, attackWhileBlocking: true);
    /// <summary>
    /// The text is in lower case, unlike its neighbours. CardDefenseType has a Reflect as well,
    /// written "Reflect", and both play AnimationState.Reflect, so the animation alone does not
    /// tell the attack from the defence.
    /// </summary>
    public static readonly CardAttackType Reflect = new("reflect", AnimationState.Reflect);
    public static readonly CardAttackType UnstoppableSwing = new("UnstoppableSwing", AnimationState.UnstoppableSwing);
    public static readonly CardAttackType Whirlwind = new("Whirlwind", AnimationState.Whirlwind);
    public static readonly CardAttackType LandSpike = new("LandSpike", AnimationState.LandSpike);
    public static readonly CardAttackType HomerunSwing = new("HomerunSwing", AnimationState.HomerunSwing);
    public static readonly CardAttackType HandleJab = new("HandleJab", AnimationState.HandleJab);
    /// <summary>
    /// The move is ToeStub but its animation is ToeStab, so renaming one does not call for the
    /// other.
    /// </summary>
    public static readonly CardAttackType ToeStub = new("ToeStub", AnimationState.ToeStab);
    public static readonly CardAttackType Launch = new("Launch", AnimationState.Launch);
    public static readonly CardAttackType WildSwing = new("WildSwing", AnimationState.WildSwing);
    public static readonly CardAttackType ChargeUpStrike = new("ChargeUpStrike", AnimationState.ChargeUpStrike);
    public static readonly CardAttackType DragonRising = new("DragonRising", AnimationState.DragonRising);
    public static readonly CardAttackType DragonAssault = new("DragonAssault", AnimationState.DragonAssault);
    public static readonly CardAttackType Opportunist = new("Opportunist", AnimationState.Opportunist);
    public static readonly CardAttackType Headbutt = new("Headbutt", AnimationState.Headbutt);
    public static readonly CardAttackType SonicStrike = new("SonicStrike", AnimationState.SonicStrike);
    public static readonly CardAttackType DownwardStrike = new("DownwardStrike", AnimationState.DownwardStrike);
    public static readonly CardAttackType SonicSwarm = new("SonicSwarm", AnimationState.SonicSwarm);
    public static readonly CardAttackType LightingStrike = new("LightingStrike", AnimationState.LightingStrike);
    public static readonly CardAttackType ShieldBash = new("ShieldBash", AnimationState.ShieldBash);
    public static readonly CardAttackType Shank = new("Shank", AnimationState.Shank);
    public static readonly CardAttackType Idle = new("Idle", AnimationState.Idle);
    /// <summary>
    /// The text and the animation write Flashblock as one word with a small b, unlike the field. It
    /// is a separate entry from CardDefenseType.FlashBlock, which has the Flashblock animation.
    /// </summary>
    public static readonly CardAttackType FlashBlockHit = new("FlashblockHit", AnimationState.FlashblockHit);

    /// <summary>
    /// Every move must bring its animation, so a new attack needs a member in AnimationState first.
    /// </summary>
    CardAttackType(string value, AnimationState animationState, bool attackWhileBlocking = false) : base(value)
    {
        AnimationState = animationState;
        AttackWhileBlocking = attackWhileBlocking;
    }

    /// <summary>
    /// CardActionsConfig reads it through AttackType when the card is an attack. SpecialAttackType
    /// and CounterAttackType are of this same type, but GetAnimationState does not look at them.
    /// </summary>
    public AnimationState AnimationState { get; }

    /// <summary>The shield stays up during the attack.</summary>
    public bool AttackWhileBlocking { get; }
}

/// <summary>The moves of defence cards.</summary>
public sealed class CardDefenseType : QVStringEnum<CardDefenseType>
{
    public static readonly CardDefenseType Block = new("Block", AnimationState.Block);
    /// <summary>
    /// The text has a small b, as the animation does, while the field has a capital one.
    /// </summary>
    public static readonly CardDefenseType FlashBlock = new("Flashblock", AnimationState.Flashblock);
    public static readonly CardDefenseType Parry = new("Parry", AnimationState.Parry);
    public static readonly CardDefenseType PushingParry = new("PushingParry", AnimationState.PushingParry);
    public static readonly CardDefenseType Reflect = new("Reflect", AnimationState.Reflect);
    public static readonly CardDefenseType Dodge = new("Dodge", AnimationState.Dodge);
    public static readonly CardDefenseType CreateDistance = new("CreateDistance", AnimationState.CreateDistance);
    public static readonly CardDefenseType SafeApproach = new("SafeApproach", AnimationState.SafeApproach);
    /// <summary>
    /// Separate from SafeRetreatNoAttack below, which has its own text and animation; the param_2
    /// of a card can name the defence whose animation a retreat shows when it does not hit.
    /// </summary>
    public static readonly CardDefenseType SafeRetreat = new("SafeRetreat", AnimationState.SafeRetreat);
    public static readonly CardDefenseType AggressiveParry = new("AggressiveParry", AnimationState.AggressiveParry);
    public static readonly CardDefenseType FlurryDodge = new("FlurryDodge", AnimationState.FlurryDodge);
    public static readonly CardDefenseType DefensivePosture = new("DefensivePosture", AnimationState.DefensivePosture);
    public static readonly CardDefenseType PivotalStrike = new("PivotalStrike", AnimationState.PivotalStrike);
    public static readonly CardDefenseType SafeRetreatNoAttack = new("SafeRetreatNoAttack", AnimationState.SafeRetreatNoAttack);

    /// <summary>
    /// Takes no category: a card states its family in defense_category, beside its defense_type, so
    /// a new move here does not join a family by itself.
    /// </summary>
    CardDefenseType(string value, AnimationState animationState) : base(value) => AnimationState = animationState;

    /// <summary>
    /// Reached through DefenseType when the card is a defence; a card without that move gives null
    /// instead of an animation.
    /// </summary>
    public AnimationState AnimationState { get; }
}

/// <summary>The family of a defence: attacks ignore or break a whole family.</summary>
public sealed class CardDefenseCategory : QVStringEnum<CardDefenseCategory>
{
    /// <summary>
    /// One family can cover several moves, since cards and not this list join the two. Ignoring and
    /// breaking are two separate fields of an attack, and each holds at most one family.
    /// </summary>
    public static readonly CardDefenseCategory Dodge = new("dodge");
    public static readonly CardDefenseCategory Block = new("block");
    public static readonly CardDefenseCategory Parry = new("parry");
    /// <summary>
    /// The text has an underscore, and no CardDefenseType bears this name, so a family cannot be
    /// found by comparing its text with that of a move.
    /// </summary>
    public static readonly CardDefenseCategory StepBack = new("step_back");

    /// <summary>
    /// Passes on the text alone, as a family has nothing to play.
    /// </summary>
    CardDefenseCategory(string value) : base(value) { }
}

/// <summary>The moves of support cards.</summary>
public sealed class CardSupportType : QVStringEnum<CardSupportType>
{
    public static readonly CardSupportType Strategize = new("Strategize", AnimationState.Strategize);
    public static readonly CardSupportType FirstAid = new("FirstAid", AnimationState.FirstAid);
    public static readonly CardSupportType Taunt = new("Taunt", AnimationState.Taunt);
    /// <summary>
    /// The animation is called Healing, not HealingPotion; the other supports share their name with
    /// their animation.
    /// </summary>
    public static readonly CardSupportType HealingPotion = new("HealingPotion", AnimationState.Healing);
    public static readonly CardSupportType Determined = new("Determined", AnimationState.Determined);
    public static readonly CardSupportType Sacrifice = new("Sacrifice", AnimationState.Sacrifice);
    public static readonly CardSupportType AllIn = new("AllIn", AnimationState.AllIn);
    public static readonly CardSupportType BarbaricRoar = new("BarbaricRoar", AnimationState.BarbaricRoar);
    public static readonly CardSupportType Sharpen = new("Sharpen", AnimationState.Sharpen);
    public static readonly CardSupportType Swiftness = new("Swiftness", AnimationState.Swiftness);
    public static readonly CardSupportType Fortify = new("Fortify", AnimationState.Fortify);
    public static readonly CardSupportType Focus = new("Focus", AnimationState.Focus);
    public static readonly CardSupportType Guts = new("Guts", AnimationState.Guts);
    public static readonly CardSupportType ShieldBang = new("ShieldBang", AnimationState.ShieldBang);
    public static readonly CardSupportType Soak = new("Soak", AnimationState.Soak);

    /// <summary>
    /// The healing or stat changes of a support are not set here; they come from the effect lists
    /// of the card's CardActionsConfig.
    /// </summary>
    CardSupportType(string value, AnimationState animationState) : base(value) => AnimationState = animationState;

    /// <summary>
    /// GetAnimationState falls back to this for any card type that is neither Attack nor Defense, a
    /// null type included.
    /// </summary>
    public AnimationState AnimationState { get; }
}
