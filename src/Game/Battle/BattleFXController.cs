using Quenvar.Forge;
using Quenvar.Lirra.Arenas;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Effects;
using Quenvar.Lirra.Fighters;
using Quenvar.Lirra.SettingsManagement;
using Quenvar.Numerics;

namespace Quenvar.Lirra.BattleUI;

/// <summary>The parts of the battle dialog that show what works on one fighter.</summary>
public sealed record FXPanels(StatusEffectIconPanel Icons, FighterWord Word, StaminaBar? Stamina = null, HeavyDamage? HeavyDamage = null);

/// <summary>Turns what happens to one fighter into sparks, numbers, words, auras and icons.</summary>
public sealed class BattleFXController
{
    /// <summary>Seconds for which the icon of something sudden stays, and its light.</summary>
    const float ShortTime = 2, FlashTime = .5f;

    static readonly Vector3 hitPlayer = new(1, .5f, .45f), hitOpponent = Vector3.One, blocked = new(.72f, .84f, 1), heal = new(.55f, 1, .5f);

    readonly BattleFighter fighter;
    readonly FightStage place;
    readonly FXData data;
    readonly WeaponFXConfig? weapon;
    readonly MoveEffects moveEffects;
    readonly List<StatusEffectType> activeAuras = [];
    StatusEffectType[] statuses = [];
    bool isChanged;
    LiveEffect? aura, smoke;

    public BattleFXController(BattleFighter fighter, FightStage place, Look look)
    {
        (this.fighter, this.place, data) = (fighter, place, place.FX);
        weapon = data.FindWeapon(look.Weapon?.Model);
        moveEffects = new(data, place.Effects, place.Dust);
        var player = fighter.Player;
        player.PlayerBattleState.GotHit += OnGetHit;
        player.StatusEffectController.EffectApplied += effect => isChanged = true;
        player.StatusEffectController.EffectRemoved += effect => isChanged = true;
        player.PerkController.PerkEffectActivated += OnPerkChanged;
        player.PerkController.PerkEffectDeactivated += OnPerkChanged;
        player.Parried += () =>
        {
            Burst("parry", fighter.FindContact());
            Say("parry");
        };
        player.BattleController.PoiseBroken += () =>
        {
            Burst("guard break", fighter.Find(Bone.Chest));
            Say("break");
        };
        player.Dodged += () => Say("dodge");
        player.PlayerBattleState.PoiseEndured += () => Say("endure");
        player.Gameplay.RoundInit += Clear;
        // The fighter forgets these listeners before each round.
        player.Gameplay.RoundStart += () => player.BattleController.HPChanged += OnHPChanged;
        // A spectator who changes sides comes in the middle of one.
        if (player.Gameplay.IsRoundActive)
            player.BattleController.HPChanged += OnHPChanged;
        player.Gameplay.RoundEnded += (_, _) => Clear();
        _ = new PerkFXController(player, this);
    }

    /// <summary>New ones show what already works on the fighter: a spectator may have changed sides.</summary>
    public FXPanels? Panels
    {
        get;
        set
        {
            (field, statuses, isChanged) = (value, [], true);
            foreach (var perk in fighter.Player.PerkController.AppliedPerks.Where(perk => perk is { IsPassive: true, IsActive: true }).ToArray())
                OnPerkChanged(perk);
        }
    }

    /// <summary>The light behind this fighter's blade, where his weapon has its own.</summary>
    public Vector3? TrailColor => weapon?.Trail;

    void Say(string word) => Panels?.Word.Show(fighter, word);

    void Burst(string name, Vector3 at) => place.Effects.Burst(name, at, fighter.Facing);

    /// <summary>The attacker's weapon and card choose the look, the body that is struck the place.</summary>
    void OnGetHit(BattleHitInfo hit)
    {
        var (type, strength) = (TypeOf(hit), hit.GetHitAnimStateParams.Strength);
        // The sparks fly on in the direction of the blow.
        var (at, facing, striking) = (fighter.FindContact(), -fighter.Facing, fighter.Other.Effects.weapon);
        place.Effects.Burst(data.FindHit(type, strength), at, facing, striking?.Tint);
        if (type == HitType.Blocked)
            return;
        if (striking != null)
            place.Effects.Burst(striking.Hit, at, facing);
        if (type == HitType.Deadly)
            ShowBlood(at, facing);
        if (hit.IsLastHit && data.Rarities.TryGetValue(hit.Card.GameData.Rarity.Value, out var grace))
            place.Effects.Burst(grace, at, facing);
        if (strength is HitStrength.Heavy or HitStrength.Knockdown or HitStrength.Knockback)
            Panels?.HeavyDamage?.Play();
    }

    /// <summary>For players who want to see any.</summary>
    public void ShowBlood(Vector3 at, float facing)
    {
        if (SettingsManager.Instance.ShowBloodVFX)
            place.Effects.Burst("blood", at, facing);
    }

    static HitType TypeOf(BattleHitInfo hit)
    {
        var status = hit.AppliedEffects.Select(effect => effect.StatusEffectType).FirstOrDefault(type => type != null);
        return status == StatusEffectType.Unstoppable ? HitType.Unstoppable
            : status == StatusEffectType.Stun ? HitType.Stun
            : status == StatusEffectType.Curse ? HitType.Cursed
            : hit.BlockResult == BlockResultType.Blocked ? HitType.Blocked
            : hit.GetHitAnimStateParams.IsKillingBlow ? HitType.Deadly : HitType.Normal;
    }

    void OnHPChanged(BattleActionTransaction transaction)
    {
        var amount = (int)FPMath.Floor(transaction.ChangingHP);
        if (transaction.ChangingHP > FP.Zero)
            Burst("heal", new(fighter.X, 0, 0));
        if (amount == 0)
            return;
        var color = amount > 0 ? heal : transaction.HitInfo?.BlockResult == BlockResultType.Blocked ? blocked : fighter.IsLeft ? hitPlayer : hitOpponent;
        place.Effects.Number(Math.Abs(amount), fighter.Find(Bone.Head) + new Vector3(-.25f * fighter.Facing, .35f, .1f), color);
    }

    internal void OnStateEntered(AnimationState state, Move? move) => moveEffects.Begin(state, move);

    /// <summary>Shows what the present move brings about up to this moment of it.</summary>
    internal void Advance(float time) => moveEffects.Advance(time, fighter.X, fighter.Facing);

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
        // What the last blow of a round brings about does not outlast it.
        if (!isChanged || !fighter.Player.Gameplay.IsRoundActive)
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
    internal void Follow()
    {
        aura?.At = new(fighter.X, 0, 0);
        smoke?.At = new(fighter.X, 0, 0);
    }

    public void ShowAura(StatusEffectType type, bool autoHide)
    {
        Panels?.Icons.ShowIcon(type, autoHide ? ShortTime : 0);
        Panels?.Stamina?.ShowBarVFX(type);
        if (autoHide)
        {
            // Lights up once and fades.
            Light(type)?.End(FlashTime);
            return;
        }
        if (!activeAuras.Remove(type))
            fighter.Sounds.PlayAura(type);
        activeAuras.Add(type);
        RefreshAura();
    }

    public void HideAura(StatusEffectType type)
    {
        Panels?.Icons.HideIcon(type);
        Panels?.Stamina?.HideBarVFX(type);
        if (activeAuras.Remove(type))
            RefreshAura();
    }

    /// <summary>What hangs around opponents on the road of a campaign.</summary>
    public void ShowSmoke() => smoke ??= place.Effects.Keep("haze", new(fighter.X, 0, 0), fighter.Facing);

    /// <summary>The place may outlast this fight.</summary>
    internal void EndAura() => aura?.End();

    void Clear()
    {
        activeAuras.Clear();
        statuses = [];
        Panels?.Icons.Clear();
        Panels?.Stamina?.HideBarVFX();
        RefreshAura();
    }

    /// <summary>One light is enough: that of an attack which nothing stops, else of the latest status that has one.</summary>
    void RefreshAura()
    {
        aura?.End();
        var shown = activeAuras.Find(type => type == StatusEffectType.UnstoppableAttackStart) ?? activeAuras.FindLast(type => ColorOf(type) != null);
        aura = shown == null ? null : Light(shown);
    }

    LiveEffect? Light(StatusEffectType type) => ColorOf(type) is not { } color ? null
        : place.Effects.Keep(data.Auras.GetValueOrDefault(type.Value, "aura"), new(fighter.X, 0, 0), fighter.Facing, color);

    Vector3? ColorOf(StatusEffectType type)
    {
        if (!Color.TryParse(type.ColorCode, out var color) || color.A == 0)
            return data.Auras.ContainsKey(type.Value) ? Vector3.One : null;
        // Light cannot be black: a curse glows violet.
        return color is { R: 0, G: 0, B: 0 } ? new(.55f, .1f, .9f) : new Vector3(color.R, color.G, color.B) / 255;
    }
}
