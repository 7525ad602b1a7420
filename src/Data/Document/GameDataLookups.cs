namespace Quenvar.Lirra.Data;

// Finding records: the first one that fits, in the order of its table.
public sealed partial class GameData
{
    public GameDataCard? GetGameDataCardById(string id) => Cards.FirstOrDefault(card => card.ID == id);
    public CardActionsConfig? GetCardActionsConfig(string cardID) => First(CardActionsConfigs, config => config.GameDataID == cardID, "Card {0} has no configuration", cardID);
    public GameDataEquipmentPerk? GetEquipmentPerkById(string id) => First(EquipmentPerks, perk => perk.ID == id, "Perk ID {0} not found", id);

    /// <summary>The first record that fits; when there is none, the report says what was looked for.</summary>
    static T? First<T>(T[] table, Func<T, bool> fits, string report, params ReadOnlySpan<object?> asked) where T : class
    {
        var found = table.FirstOrDefault(fits);
        if (found == null)
            Check.That(false, string.Format(System.Globalization.CultureInfo.InvariantCulture, report, asked));
        return found;
    }
}
