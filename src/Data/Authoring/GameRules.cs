/*
 * Checks finished game data for rules that span several rows or tables, which no single record can
 * check while it is read. Check goes through cards, weapons, perks, levels, chapters, ranks and
 * seasons in turn and yields one sentence for each breach. It is an iterator, so the work happens
 * while the caller enumerates, and findings already yielded stand even if a later rule throws.
 * GetPower supports the chapter rule by computing an opponent's strength.
 */
namespace Quenvar.Lirra.Data.Authoring;

/// <summary>Checks the rules between tables that the game depends on.</summary>
static class GameRules
{
    public static IEnumerable<string> Check(GameData data, Move[] moves)
    {
        foreach (var card in data.Cards)
        {
            if (data.CardActionsConfigs.FirstOrDefault(row => row.GameDataID == card.ID) is not { } config)
            {
                yield return $"cards_configuration has no row for {card.ID}";
                // The rule about moves needs the configuration, so a card without one gets this
                // single finding.
                continue;
            }
            // The card's type decides which column counts; a card that is neither attack nor
            // defense is treated as support.
            QVStringEnum? action =
                card.CardType == CardType.Attack ? config.AttackType
                : card.CardType == CardType.Defense ? config.DefenseType
                : config.SupportType;
            // A move fits if it bears either name, the configured action or the animation state,
            // and is made for the card's weapon class or for "Any". An empty action column is
            // reported whatever the moves say.
            string?[] names = [action?.Value, data.GetAnimationState(card).ToString()];
            if (action == null || !moves.Any(move => names.Contains(move.Action)
                && (move.WeaponClass == card.WeaponType?.Value || move.WeaponClass == "Any")))
                yield return $"Card {card.ID}: moves.json has no {names[0]} for {card.WeaponType?.Value}";
        }

        foreach (var weapon in WeaponType.Members!)
        {
            // The "is var" pattern matches any count; it only names the number for use in the
            // message.
            if (data.Cards.Count(card => card.InitWeaponType == weapon.Shorten) is var cards && cards != data.GameConfig.PresetCardAmount)
                yield return $"{weapon.Value}: the first deck has {cards} cards, not {data.GameConfig.PresetCardAmount}";
            // Each pair of weapon and rarity needs an execution, so a new member of either
            // vocabulary calls for new rows.
            foreach (var rarity in Rarity.Members!.Where(rarity =>
                !data.Executions.Any(execution => execution.WeaponType == weapon && execution.Rarity == rarity)))
                yield return $"No execution for {weapon.Value}, {rarity.Value}";
        }

        // An empty group means that the status belongs to none, so it is exempt. A group may come
        // from the perks of equipment or of AI opponents.
        foreach (var status in data.PerkStatuses.Where(status => status.Group != ""
            && !data.EquipmentPerks.Concat<GameDataPerk>(data.AIPerks).Any(perk => perk.PerkGroup == status.Group)))
            yield return $"perk_status names the group {status.Group}, which no perk has";

        // Cards without an order are left out. With three places, the orders 3, 1, 2 pass, while
        // 1, 2, 2 and 1, 3 fail.
        if (!data.Cards.Select(card => card.TutorialCardOrder).OfType<int>().Order()
            .SequenceEqual(Enumerable.Range(1, data.GameConfig.PresetCardAmount)))
            yield return "The tutorial deck needs one card for each place";

        foreach (var twice in data.Equipments.CountBy(piece => piece.ID).Where(id => id.Value > 1))
            yield return $"Equipment {twice.Key} exists {twice.Value} times";

        // Rows must stand in order of level, since the index is compared: levels 1, 2, 4 fail at
        // index 2, where 3 is due. An empty table fails the second condition, because null is not
        // equal to 0.
        if (data.CardsLevels.Where((row, index) => row.Level != index + 1).Any()
            || data.CardsLevels.LastOrDefault()?.CommonCardRequired != 0)
            yield return "cards_level must count from 1 without gaps, and its last level asks for no copies";

        foreach (var rarity in Rarity.Members!)
            for (var level = 1; level <= data.GameConfig.MaxEquipmentLevel; level++)
                if (!data.EquipmentLevels.Any(row => row.Rarity == rarity && row.Level == level))
                    yield return $"equipment_level has no level {level} for {rarity.Value}";

        foreach (var chapter in data.CampaignChapterDataArray.Where(chapter => chapter.ChallengeIDs.Contains("")))
            yield return $"Chapter {chapter.ChapterID} needs three challenges";

        // The map shows the recommended power, the chapter's panel that of the opponent.
        foreach (var chapter in data.CampaignChapterDataArray)
            if (GetPower(data, data.GetAIEquipmentData(chapter.AINumber)!) is var power && power != chapter.RecommendedPower)
                yield return $"Chapter {chapter.ChapterID} has the recommended_power {chapter.RecommendedPower}, its opponent {power}";

        if (data.GetPVPRankByRatingAndLevel(0, 1, false) == null)
            yield return "No rank for a newcomer";
        // Neighbours are compared in table order and the dates must be equal, so overlapping or
        // unsorted seasons are reported too. Fewer than two seasons form no pair and pass.
        if (!data.SeasonPassDataArray.Zip(data.SeasonPassDataArray.Skip(1)).All(pair => pair.First.EndDate == pair.Second.StartDate))
            yield return "There is a gap between two seasons";
    }

    /// <summary>
    /// The result is compared for equality with the chapter's recommended_power, so a change to the
    /// power formula or to how opponents get their equipment calls for new numbers in the chapters.
    /// </summary>
    static int GetPower(GameData data, AIEquipment opponent) => EquipmentPowerCalculator.GetEquipmentsPower(
        data, opponent.Level, opponent.CreateEquipments(data, opponent.Level, opponent.CreateCampaignRandom()));
}
