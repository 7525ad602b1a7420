using System.Text.RegularExpressions;

namespace Quenvar.Lirra.Quests;

/// <summary>Fills tokens such as "{value1}" and "{value3,weaponType}" in a quest's description from its record.</summary>
public static partial class QuestDescriptionGenerator
{
    [GeneratedRegex(@"\{(?<name>value[\d])(,(?<type>[a-zA-Z]+))?\}")] private static partial Regex Token { get; }

    public static string GetDescriptionByGameData(BaseGameDataQuest quest) => Token.Replace(quest.LocalizationDesc.Get(),
        token => GetResultByVariableType(token.Groups["type"].Value, GetParamValueByTokenName(quest, token.Groups["name"].Value)));

    static string GetParamValueByTokenName(BaseGameDataQuest quest, string name) => name switch
    {
        "value1" => quest.QuestTypeAmount.ToText(),
        "value2" => quest.QuestObjectiveAmount,
        "value3" => quest.QuestObjectiveValue,
        "value4" => quest.QuestTypeValue,
        _ => Missing($"Variable name {name} not match", ""),
    };

    static string GetResultByVariableType(string type, string value) => type switch
    {
        "weaponType" => WeaponType.FromQuestObjectiveString(value)?.SmallNameLocalizationKey.Get()
            ?? Missing($"Objective {value} not match any weapon type", value),
        "cardType" => CardType.Members!.FirstOrDefault(card => card.QuestObjective == value)?.SmallNameLocalizationKey.Get()
            ?? Missing($"Objective {value} not match any card type", value),
        "equipSlot" =>
            QuestEquipmentSlot.FromEquipmentSlotString(value)?.LocalizationName.Get() ?? Missing($"Equipment slot {value} not match", ""),
        "equipName" => GameData.Current.GetGameDataEquipmentById(value)?.LocalizationName.Get() ?? value,
        "cardName" => GameData.Current.GetGameDataCardById(value)?.LocalizationName.Get() ?? value,
        "episode" => GameData.Current.GetCampaignEpisodeDataByID(value)?.LocalizationName.Get() ?? value,
        "chapter" => GameData.Current.GetCampaignChapterDataByID(value)?.LocalizationName.Get() ?? value,
        _ => value,
    };

    static string Missing(string report, string shown)
    {
        Check.That(false, report);
        return shown;
    }
}
