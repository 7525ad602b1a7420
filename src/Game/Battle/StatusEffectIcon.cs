using Quenvar.Lirra.Battle;
using Quenvar.Pooling;

namespace Quenvar.Lirra.BattleUI;

/// <summary>The icon of one status effect, with an arrow for better or worse.</summary>
public sealed class StatusEffectIcon : PoolObject
{
    static readonly Dictionary<StatusEffectType, (string Symbol, string Style)> looks = new()
    {
        [StatusEffectType.IncreaseMaxHP] = ("heart", "status"),
        [StatusEffectType.DecreaseMaxHP] = ("heart", "statusBad"),
        [StatusEffectType.IncreaseDefense] = ("shield", "status"),
        [StatusEffectType.DecreaseDefense] = ("shield", "statusBad"),
        [StatusEffectType.IncreaseAttack] = ("sword", "statusAttack"),
        [StatusEffectType.DecreaseAttack] = ("sword", "statusBad"),
        [StatusEffectType.IncreaseDamage] = ("swords", "statusAttack"),
        [StatusEffectType.DecreaseDamage] = ("swords", "statusBad"),
        [StatusEffectType.Heal] = ("plus", "status"),
        [StatusEffectType.Unstoppable] = ("power", "statusAttack"),
        [StatusEffectType.AllIn] = ("flame", "statusAttack"),
        [StatusEffectType.DodgeIncrease] = ("run", "status"),
        [StatusEffectType.ImmuneEffect] = ("star", "status"),
        [StatusEffectType.IncreaseStaminaRegen] = ("bolt", "statusStamina"),
        [StatusEffectType.DecreaseStaminaRegen] = ("bolt", "statusBad"),
        [StatusEffectType.IncreaseCardCost] = ("cards", "statusBad"),
        [StatusEffectType.DecreaseCardCost] = ("cards", "statusStamina"),
        [StatusEffectType.CurseAttack] = ("torch", "statusAttack"),
        [StatusEffectType.Curse] = ("skull", "statusBad"),
        [StatusEffectType.Stun] = ("sparkle", "statusBad"),
        [StatusEffectType.PerkBraceUp] = ("shield", "status"),
        [StatusEffectType.PerkUnyielding] = ("shield", "status"),
        [StatusEffectType.PerkAssaulter] = ("axe", "statusAttack"),
        [StatusEffectType.PerkPredisposed] = ("target", "statusAttack"),
        [StatusEffectType.PerkConstantBarrage] = ("swords", "statusAttack"),
        [StatusEffectType.PerkComboInitiate] = ("swords", "statusAttack"),
        [StatusEffectType.PerkFaceSmasher] = ("swords", "statusAttack"),
        [StatusEffectType.PerkLastResort] = ("flame", "statusAttack"),
        [StatusEffectType.PerkSwiftRevenge] = ("bolt", "statusAttack"),
        [StatusEffectType.PerkEphemeralEndurance] = ("bolt", "statusStamina"),
        [StatusEffectType.PerkImpatientFighter] = ("clock", "statusStamina"),
        [StatusEffectType.PerkEphemeralAgility] = ("run", "status"),
        [StatusEffectType.PerkStoneHeart] = ("heart", "status"),
        [StatusEffectType.PerkPious] = ("sun", "status"),
        [StatusEffectType.PerkVampiricIntentions] = ("drop", "status"),
        [StatusEffectType.PerkPainMisery] = ("drop", "statusAttack"),
        [StatusEffectType.PerkJoyfulDeath] = ("skull", "status"),
        [StatusEffectType.PerkMirroredFate] = ("swap", "status"),
    };

    [Element] Panel ring = null!;
    [Element] Icon symbol = null!;
    [Element] Icon arrow = null!;
    StatusEffectType? effect;
    double end;

    /// <summary>Raised when its time is over.</summary>
    public event Action<StatusEffectType>? Expired;

    /// <summary>Null for a status without an icon.</summary>
    public static string? FindSymbol(StatusEffectType effect) => looks.TryGetValue(effect, out var look) ? look.Symbol : null;

    /// <summary>Names the statuses that a card or a perk gives and that have no icon.</summary>
    public static IEnumerable<string> Findings(GameData data) =>
        from status in CardEffectType.Members!.Select(type => type.CreateStatusEffect().StatusEffectType)
            .Concat(data.PerkStatuses.Select(row => row.Status)).OfType<StatusEffectType>().Distinct()
        where FindSymbol(status) == null
        select $"The status {status.Value} has no icon";

    public void Show(StatusEffectType effect, float visibleTime)
    {
        this.effect = effect;
        (symbol.Symbol, ring.Style) = looks[effect];
        // The rules do not count a stun as a debuff.
        var isBad = effect.IsDebuff || effect == StatusEffectType.Stun;
        arrow.Symbol = isBad ? "down" : "up";
        arrow.Color = World.Screen.Painter.FindColor(isBad ? "warning" : "success");
        end = visibleTime > 0 ? Clock.Time + visibleTime : double.MaxValue;
    }

    protected override void OnReturned()
    {
        Expired = null;
        end = double.MaxValue;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (Clock.Time >= end)
            Expired?.Invoke(effect!);
    }
}
