namespace Quenvar.Lirra.Battle;

/// <summary>
/// The effects by the names that cards give them. Several names may make effects of one class. Each member is declared beside its class,
/// so that a new effect needs no other file.
/// </summary>
public sealed partial class CardEffectType : QVStringEnum<CardEffectType>
{
    CardEffectType(string value, BattleTargetType target, Func<StatusEffect> createStatusEffect) : base(value)
    {
        Target = target;
        CreateStatusEffect = createStatusEffect;
    }

    public BattleTargetType Target { get; }
    public Func<StatusEffect> CreateStatusEffect { get; }

    public PlayerController GetTarget(PlayerController caster) => Target == BattleTargetType.Self ? caster : caster.Other;

    /// <summary>Names the effects that a card names and no class has, and those that no card has.</summary>
    public static IEnumerable<string> Findings(GameData data)
    {
        var named = from config in data.CardActionsConfigs
                    from text in config.InitialEffects.Concat(config.PostActionEffects).Concat(config.OnHitEffects)
                    select (Card: config.GameDataID, Words: text.Split(';', StringSplitOptions.TrimEntries));
        foreach (var (card, words) in named)
        {
            if (!Members!.Any(type => type.Value == words[0]))
                yield return $"Card {card}: no class has the effect \"{words[0]}\"";
            foreach (var word in words.Skip(1).Except(CardEffectParameter.Members!.Select(parameter => parameter.Value)))
                yield return $"Card {card}: \"{word}\" ends no effect";
        }
        foreach (var type in Members!.ExceptBy(named.Select(effect => effect.Words[0]), type => type.Value))
            yield return $"No card has the effect \"{type.Value}\"";
    }
}

/// <summary>The parameters of an effect in a card's text: each adds an event that ends the effect.</summary>
public sealed class CardEffectParameter : QVStringEnum<CardEffectParameter>
{
    public static readonly CardEffectParameter ExpireOnGetHit = new("gethit", StatusEffectExpirationTrigger.GetHit);
    public static readonly CardEffectParameter ExpireOnAttack = new("attack", StatusEffectExpirationTrigger.Attack);
    public static readonly CardEffectParameter ExpireOnDuration = new("duration", StatusEffectExpirationTrigger.Duration);
    public static readonly CardEffectParameter ExpireOnCardEnd = new("cardend", StatusEffectExpirationTrigger.CardEnd);
    public static readonly CardEffectParameter ExpireOnUseCard = new("usecard", StatusEffectExpirationTrigger.UseCard);

    CardEffectParameter(string value, StatusEffectExpirationTrigger trigger) : base(value) => Trigger = trigger;

    public StatusEffectExpirationTrigger Trigger { get; }
}

/// <summary>An effect of a card, and the events that end it; without any, the effect's class decides.</summary>
public sealed class ConfiguredCardEffect(CardEffectType? type, params IEnumerable<CardEffectParameter> parameters)
{
    public CardEffectType? CardEffectType { get; } = type;
    public StatusEffectExpirationTrigger ExpirationTriggers { get; } =
        parameters.Aggregate(StatusEffectExpirationTrigger.None, (triggers, parameter) => triggers | parameter.Trigger);

    /// <summary>Reads "effect;parameter;parameter". Unknown names are reported and left out.</summary>
    public static ConfiguredCardEffect Create(string text)
    {
        var words = text.Split(';', StringSplitOptions.TrimEntries);
        return new(Battle.CardEffectType.FromString(words[0]),
            words.Skip(1).Select(CardEffectParameter.FromString).OfType<CardEffectParameter>());
    }

    /// <summary>Applies the effect to its target. Null if the target is immune or the condition is not met.</summary>
    public StatusEffect? Apply(PlayerController caster, PlayerBattleCard card)
    {
        if (CardEffectType == null)
            return null;
        var target = CardEffectType.GetTarget(caster);
        var effect = CardEffectType.CreateStatusEffect();
        effect.Init(target, card, this);
        return target.StatusEffectController.ApplyEffect(effect);
    }
}
