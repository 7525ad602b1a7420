using System.Numerics;
using Quenvar.Engine;
using Quenvar.Forge;
using Quenvar.Lirra.Arenas;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Data;
using Quenvar.Lirra.Effects;
using Quenvar.Numerics;

namespace Quenvar.Lirra.Battles;

/// <summary>Turns what happens to one fighter into sparks, numbers, auras and icons.</summary>
public sealed class BattleFXController
{
    /// <summary>Seconds for which the icon of something sudden stays.</summary>
    const float ShortTime = 2;

    static readonly Vector3 hitPlayer = new(1, .5f, .45f), hitOpponent = Vector3.One, blocked = new(.72f, .84f, 1), heal = new(.55f, 1, .5f);

    readonly BattleFighter fighter;
    readonly FightStage place;
    readonly List<StatusEffectType> activeAuras = [];
    StatusEffectType[] statuses = [];
    bool isChanged;
    LiveEffect? aura;

    public BattleFXController(BattleFighter fighter, FightStage place)
    {
        (this.fighter, this.place) = (fighter, place);
        var player = fighter.Player;
        player.PlayerBattleState.GotHit += OnGetHit;
        player.StatusEffectController.EffectApplied += effect => isChanged = true;
        player.StatusEffectController.EffectRemoved += effect => isChanged = true;
        player.PerkController.PerkEffectActivated += OnPerkChanged;
        player.PerkController.PerkEffectDeactivated += OnPerkChanged;
        player.Parried += () => Burst("parry", fighter.FindContact());
        player.BattleController.PoiseBroken += () => Burst("parry", fighter.Find(Bone.Chest));
        player.AnimationController.StateEntered += OnStateEntered;
        player.AnimationController.AnimationEventTriggered += OnAnimationEvent;
        player.Gameplay.RoundInit += Clear;
        // The fighter forgets these listeners before each round.
        player.Gameplay.RoundStart += () => player.BattleController.HPChanged += OnHPChanged;
        player.Gameplay.RoundEnded += (_, _) => Clear();
        _ = new PerkFXController(player, this);
    }

    /// <summary>The icons beside the fighter's name.</summary>
    public StatusEffectIconPanel? IconPanel { get; set; }

    void Burst(string name, Vector3 at) => place.Effects.Burst(name, at, fighter.Facing);

    void OnGetHit(BattleHitInfo hit)
    {
        var parameters = hit.GetHitAnimStateParams;
        var name = hit.BlockResult == BlockResultType.Blocked ? "block"
            : parameters.IsKillingBlow || parameters.Strength is HitStrength.Knockdown or HitStrength.Knockback or HitStrength.MidAirKnockdown ? "hit deadly"
            : parameters.Strength is HitStrength.Heavy or HitStrength.BlockBreak ? "hit heavy"
            : parameters.Strength == HitStrength.Light ? "hit light" : "hit medium";
        // The sparks fly on in the direction of the blow.
        place.Effects.Burst(name, fighter.FindContact(), -fighter.Facing);
    }

    void OnHPChanged(BattleActionTransaction transaction)
    {
        var amount = (int)FPMath.Floor(transaction.ChangingHP);
        if (amount == 0)
            return;
        var color = amount > 0 ? heal : transaction.HitInfo?.BlockResult == BlockResultType.Blocked ? blocked : fighter.IsLeft ? hitPlayer : hitOpponent;
        place.Effects.Number(Math.Abs(amount), fighter.Find(Bone.Head) + new Vector3(-.25f * fighter.Facing, .35f, .1f), color);
    }

    void OnStateEntered(AnimationState state, AnimStateParams parameters)
    {
        if (state is AnimationState.CreateDistance or AnimationState.Charge or AnimationState.LeapStrike or AnimationState.SonicStrike or AnimationState.DragonAssault)
            place.Effects.Burst("dash", new(fighter.X, 0, 0), state == AnimationState.CreateDistance ? -fighter.Facing : fighter.Facing, place.Dust);
    }

    void OnAnimationEvent(AnimationEvent item, AnimationInfo? request)
    {
        if (item.EventType is AnimationEventType.JumpEnd or AnimationEventType.KnockdownStart)
            place.Effects.Burst("land", new(fighter.X, 0, 0), fighter.Facing, place.Dust);
    }

    /// <summary>A perk that was triggered flashes; one that lasts shows as long as it does.</summary>
    void OnPerkChanged(PlayerPerk perk)
    {
        if (PerkStatus.GetStatusEffectType(perk) is not { } type)
            return;
        if (perk.IsPassive && !perk.IsActive)
            HideAura(type);
        else
            ShowAura(type, !perk.IsPassive);
    }

    /// <summary>After each step, once for everything that it changed.</summary>
    internal void Update()
    {
        if (!isChanged)
            return;
        isChanged = false;
        var effects = fighter.Player.StatusEffectController;
        var types = effects.All.Select(effect => effect.StatusEffectType).OfType<StatusEffectType>().Concat(effects.GetActiveStatsEffectTypes()).Distinct().ToArray();
        foreach (var type in statuses.Except(types).ToArray())
            HideAura(type);
        foreach (var type in types.Except(statuses).ToArray())
            ShowAura(type, false);
        statuses = types;
    }

    /// <summary>With each picture.</summary>
    internal void Follow() => aura?.At = new(fighter.X, 0, 0);

    public void ShowAura(StatusEffectType type, bool autoHide)
    {
        IconPanel?.ShowIcon(type, autoHide ? ShortTime : 0);
        if (autoHide)
        {
            // Lights up once and fades.
            if (ColorOf(type) is { } color)
                place.Effects.Keep("aura", new(fighter.X, 0, 0), tint: color)?.End();
            return;
        }
        if (!activeAuras.Remove(type))
            fighter.Sounds.PlayAura(type);
        activeAuras.Add(type);
        RefreshAura();
    }

    public void HideAura(StatusEffectType type)
    {
        IconPanel?.HideIcon(type);
        if (activeAuras.Remove(type))
            RefreshAura();
    }

    /// <summary>What hangs around opponents on the road of a campaign.</summary>
    public void ShowSmoke() => place.Effects.Keep("smoke", new(fighter.X - fighter.Facing, 0, -.8f));

    void Clear()
    {
        activeAuras.Clear();
        statuses = [];
        IconPanel?.Clear();
        RefreshAura();
    }

    /// <summary>One ring of light is enough: that of the latest status with a colour.</summary>
    void RefreshAura()
    {
        aura?.End();
        var shown = activeAuras.FindLast(type => ColorOf(type) != null);
        aura = shown == null ? null : place.Effects.Keep("aura", new(fighter.X, 0, 0), tint: ColorOf(shown));
    }

    static Vector3? ColorOf(StatusEffectType type)
    {
        if (!Color.TryParse(type.ColorCode, out var color) || color.A == 0)
            return null;
        // Light cannot be black: a curse glows violet.
        return color is { R: 0, G: 0, B: 0 } ? new(.55f, .1f, .9f) : new Vector3(color.R, color.G, color.B) / 255;
    }
}
