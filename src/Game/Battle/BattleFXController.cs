using Quenvar.Forge;
using Quenvar.Lirra.Arenas;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Effects;
using Quenvar.Lirra.SettingsManagement;
using Quenvar.Numerics;

namespace Quenvar.Lirra.BattleUI;

/// <summary>The parts of the battle dialog that show what works on one fighter.</summary>
public sealed record FXPanels(StatusEffectIconPanel Icons, FighterWord Word, StaminaBar? Stamina = null, HeavyDamage? HeavyDamage = null);

/// <summary>Shows what happens to one fighter, with sparks, numbers, words, auras and icons.</summary>
public sealed class BattleFXController
{
    /// <summary>How long the icon and the flash of an instant effect show, in seconds.</summary>
    const float ShortTime = 2, FlashTime = .5f;
    const float RimFlashTime = .2f;

    readonly BattleFighter fighter;
    readonly FightStage arena;
    readonly FXData data;
    readonly List<StatusEffectType> activeAuras = [];
    StatusEffectType[] statuses = [];
    bool isChanged;

    public BattleFXController(BattleFighter fighter, FightStage arena)
    {
        this.fighter = fighter;
        this.arena = arena;
        data = arena.FX;
        var player = fighter.Player;
        player.PlayerBattleState.GotHit += OnGetHit;
        player.StatusEffectController.EffectApplied += effect => isChanged = true;
        player.StatusEffectController.EffectRemoved += effect => isChanged = true;
        player.PerkController.PerkEffectActivated += OnPerkChanged;
        player.PerkController.PerkEffectDeactivated += OnPerkChanged;
        player.Parried += () =>
        {
            Burst("parry", fighter.FX.Locate(FXTarget.WpnMidR));
            ShowWord(NumberStyle.Parry);
        };
        player.BattleController.HPChanged += OnHPChanged;
        player.BattleController.PoiseBroken += () =>
        {
            Burst("guard break", fighter.Find(Bone.Chest));
            ShowWord(NumberStyle.Break);
        };
        player.Dodged += () => ShowWord(NumberStyle.Dodge);
        player.PlayerBattleState.PoiseEndured += () => ShowWord(NumberStyle.Endure);
        player.Gameplay.RoundInit += Clear;
        player.Gameplay.RoundEnded += (_, _) => OnRoundEnded();
        _ = new PerkFXController(player, this);
    }

    /// <summary>New panels show the effects that are already active: a spectator may have changed sides.</summary>
    public FXPanels? Panels
    {
        get;
        set
        {
            field = value;
            statuses = [];
            isChanged = true;
            var active = fighter.Player.PerkController.AppliedPerks.Where(perk => perk is { IsPassive: true, IsActive: true });
            foreach (var perk in active.ToArray())
                OnPerkChanged(perk);
        }
    }

    AuraPlayer Auras => fighter.FX.Auras;
    Vector3 NumberPlace => fighter.Find(Bone.Head) + new Vector3(-.25f * fighter.Facing, .35f, .1f);

    /// <summary>A word, a burst and a flash of the rim, all named after the style.</summary>
    void ShowWord(NumberStyle style)
    {
        var word = style.ToString().ToLowerFirstCharacter();
        Panels?.Word.Show(fighter, word);
        arena.Effects.Number(0, style, fighter.FX.Locate(FXTarget.Chest));
        Auras.Show(word, RimFlashTime);
    }

    void Burst(string name, Vector3 at) => arena.Effects.Burst(name, at, fighter.Facing);

    /// <summary>The attacker's weapon and card choose the effects, and the struck body their position.</summary>
    void OnGetHit(BattleHitInfo hit)
    {
        var type = TypeOf(hit);
        var strength = hit.GetHitAnimStateParams.Strength;
        // The sparks fly in the direction of the hit.
        var facing = -fighter.Facing;
        var striking = fighter.Other.FX.Weapon;
        var at = fighter.FX.Locate(data.FindTarget(type, hit.GetHitAnimStateParams.Direction));
        arena.Effects.Burst(data.FindHit(type, strength), at, facing, striking?.Tint);
        if (type == HitType.Blocked)
            return;
        Auras.HideOnGetHit();
        if (striking != null)
            arena.Effects.Burst(striking.Hit, at, facing);
        if (type == HitType.Deadly && SettingsManager.Instance.ShowBloodVFX)
            arena.Effects.Burst("blood", at, facing);
        if (hit.IsLastHit && data.Rarities.TryGetValue(hit.Card.GameData.Rarity.Value, out var rarityEffect))
            arena.Effects.Burst(rarityEffect, at, facing);
        if (strength == HitStrength.Heavy)
            Panels?.HeavyDamage?.Play();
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
        var style = amount > 0 ? NumberStyle.Heal
            : transaction.HitInfo?.BlockResult == BlockResultType.Blocked ? NumberStyle.Block
            : fighter.IsLeft ? NumberStyle.HitPlayer : NumberStyle.HitOpponent;
        arena.Effects.Number(Math.Abs(amount), style, NumberPlace);
    }

    /// <summary>A perk that was triggered flashes; one that lasts shows as long as it does.</summary>
    void OnPerkChanged(PlayerPerk perk)
    {
        if (GameData.Current.GetStatus(perk.GameData) is not { } type)
            return;
        if (perk.IsPassive && !perk.IsActive)
            HideAura(type);
        else
            ShowAura(type, !perk.IsPassive);
    }

    /// <summary>Called after each step. Shows all changes of status effects at once.</summary>
    internal void Update()
    {
        // Effects of a round's last hit do not show after the round.
        if (!isChanged || !fighter.Player.Gameplay.IsRoundActive)
            return;
        isChanged = false;
        var effects = fighter.Player.StatusEffectController;
        var types = effects.All.Select(effect => effect.StatusEffectType).OfType<StatusEffectType>()
            .Concat(effects.GetActiveStatsEffectTypes()).Distinct().ToArray();
        foreach (var type in statuses.Except(types).ToArray())
            HideAura(type);
        foreach (var type in types.Except(statuses).ToArray())
            ShowAura(type, false);
        statuses = types;
    }

    public void ShowAura(StatusEffectType type, bool autoHide)
    {
        Panels?.Icons.ShowIcon(type, autoHide ? ShortTime : 0);
        Panels?.Stamina?.ShowBarVFX(type);
        if (!autoHide && !activeAuras.Contains(type))
        {
            fighter.Sounds.PlayAura(type);
            activeAuras.Add(type);
        }
        if (data.FindAura(type) is { } aura)
            Auras.Show(aura, autoHide ? FlashTime : float.PositiveInfinity);
    }

    public void HideAura(StatusEffectType type)
    {
        Panels?.Icons.HideIcon(type);
        Panels?.Stamina?.HideBarVFX(type);
        // Several statuses may share one aura.
        if (activeAuras.Remove(type) && data.FindAura(type) is { } aura && !activeAuras.Any(other => data.FindAura(other) == aura))
            Auras.Hide(aura);
    }

    /// <summary>Shows the haze around a campaign opponent.</summary>
    public void ShowSmoke() => Auras.Show("haze");

    void OnRoundEnded()
    {
        Clear();
        if (fighter is { IsLeft: true, Player: { BattleController.IsDead: true, Gameplay.Score.IsFinished: true } })
            arena.CloseEyes();
    }

    void Clear()
    {
        foreach (var aura in activeAuras.Select(data.FindAura).OfType<string>())
            Auras.Hide(aura);
        activeAuras.Clear();
        statuses = [];
        Panels?.Icons.Clear();
        Panels?.Stamina?.HideBarVFX();
    }
}
