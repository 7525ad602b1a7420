namespace Quenvar.Lirra.Battle;

/// <summary>
/// Makes fighters with random legal decks and perks, to run rules that the starter decks never reach. Conditions, endings and card
/// effects are also recombined, so that those which no content uses run as well. The same seed gives the same fighter everywhere.
/// </summary>
public sealed class RandomFighters
{
    const int AuthoredPerks = 4, RecombinedPerks = 2, HighestCardLevel = 10;

    readonly GameData data;
    readonly Randomize random = new();

    public RandomFighters(GameData data, int seed)
    {
        this.data = data;
        random.SetSeed(seed);
    }

    public PlayerBattleData Create(WeaponType weapon)
    {
        var starter = SparringMatch.CreateFighter(data, weapon);
        var cards = data.Cards.Where(card => card.WeaponType == weapon).OrderBy(_ => random.Next(0, int.MaxValue));
        GameDataEquipmentPerk[] perks =
        [
            .. Enumerable.Range(0, AuthoredPerks).Select(_ => Pick(data.EquipmentPerks)),
            .. Enumerable.Range(0, RecombinedPerks).Select(_ => Recombine(Pick(data.EquipmentPerks))),
        ];
        var bossPerk = Pick(data.AIPerks);
        return starter with
        {
            Cards = [.. cards.Take(starter.Cards.Length).Select(card => CreateCard(card.ID))],
            EquipmentPerks = [.. perks.Select(perk => new OwnedPerk(perk, FP.FromFloat((float)perk.MaxEffectValue)))],
            AIPerks = [new(bossPerk, bossPerk.PerkValue)],
        };
    }

    PlayerBattleCard CreateCard(string id)
    {
        var config = data.GetCardActionsConfig(id)!;
        return new(data, id, random.Next(1, HighestCardLevel + 1))
        {
            ActionsConfig = config with
            {
                FirstPostActionEffects = [.. config.PostActionEffects.Select(Vary)], SecondPostActionEffects = [],
            },
        };
    }

    /// <summary>Effects of one class and target read the same parameters of their card, so that each can stand in for another.</summary>
    string Vary(string effect)
    {
        var own = ConfiguredCardEffect.Create(effect).CardEffectType!;
        var other = Pick([.. CardEffectType.Members!.Where(type => type.Target == own.Target && ClassOf(type) == ClassOf(own))
            .OrderBy(type => type.Value, StringComparer.Ordinal)]);
        return other == own ? effect : other.Value;

        static Type ClassOf(CardEffectType type) => type.CreateStatusEffect().GetType();
    }

    GameDataEquipmentPerk Recombine(GameDataEquipmentPerk perk)
    {
        var (condition, ending) = (Pick([.. TriggerCondition.Members!]), Pick([.. PerkExpirationType.Members!]));
        return perk with
        {
            ID = $"{perk.ID}/{condition.Value}/{ending.Value}",
            PerkCondition = condition,
            PerkConditionValue = condition.Logic switch
            {
                TriggerLogic.StatusEffect => StatusEffectType.Curse.Value,
                TriggerLogic.CardUseAttackGetHitType => CardGetHitType.KnockDown.Value,
                TriggerLogic.CardUseByDefenseType => CardDefenseCategory.Block.Value,
                TriggerLogic.RemainingRoundTime => "40",
                TriggerLogic.OnHP => "0.6",
                _ => "2",
            },
            PerkExpiration = ending,
            PerkExpirationValue = ending.Logic switch
            {
                PerkExpirationLogic.StatusEffect => StatusEffectType.Curse.Value,
                PerkExpirationLogic.Duration or PerkExpirationLogic.LastAttackDuration => "3",
                _ => "",
            },
        };
    }

    T Pick<T>(T[] items) => items[random.Next(0, items.Length)];
}
