using System.Globalization;
using System.Text.RegularExpressions;

namespace Quenvar.Lirra.Data;

/// <summary>Fills the tokens in the descriptions of scoring rules and special modes: "{value0}", "{value2,cardType}".</summary>
public static partial class TournamentDescriptions
{
    [GeneratedRegex(@"\{(?<name>value[\d])(,(?<type>[a-zA-Z]+))?\}")] private static partial Regex Token { get; }

    /// <param name="localize">Returns the text of a key.</param>
    /// <param name="culture">Formats the numbers.</param>
    public static string GetDescription(
        this TournamentRuleLiveops rule, GameData data, Func<string, string> localize, CultureInfo culture) =>
        Fill(data.GetTournamentRuleDataByID(rule.RuleID)?.LocalizationDesc, data, localize, culture,
            new() { ["value0"] = rule.ScoreGiven.ToString(CultureInfo.InvariantCulture), ["value1"] = rule.Param1 });

    /// <inheritdoc cref="GetDescription(TournamentRuleLiveops, GameData, Func{string, string}, CultureInfo)"/>
    public static string GetDescription(
        this TournamentSpecialModeLiveops mode, GameData data, Func<string, string> localize, CultureInfo culture) =>
        Fill(data.GetTournamentSpecialModeDataByID(mode.SpecialModeID)?.LocalizationDesc, data, localize, culture,
            new() { ["value1"] = mode.SpecialValue1, ["value2"] = mode.SpecialValue2 });

    static string Fill(
        string? key, GameData data, Func<string, string> localize, CultureInfo culture, Dictionary<string, string> values)
    {
        return key == null ? "" : Token.Replace(localize(key), token =>
        {
            var name = token.Groups["name"].Value;
            if (!Check.That(values.TryGetValue(name, out var value), $"Not found match with token : {name}"))
                return "";
            return token.Groups["type"].Value switch
            {
                "weaponType" => Name(WeaponType.FromString(value!)?.NameLocalizationKey, "WeaponType incorrect"),
                "cardType" => Name(CardType.FromString(value!)?.NameLocalizationKey, "CardType incorrect"),
                "scene" => Name(data.GetBattleScene(new(value!))?.SceneName, "Scene incorrect"),
                "percent" => (decimal.Parse(value!, CultureInfo.InvariantCulture) * 100).ToString("N0", culture),
                // The game data write "1.5" for every language.
                _ => decimal.TryParse(value, NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out var number)
                    ? number.ToString("#,0.####", culture) : value!,
            };
        });

        string Name(string? nameKey, string problem) => Check.That(nameKey != null, problem) ? localize(nameKey!) : "";
    }
}
