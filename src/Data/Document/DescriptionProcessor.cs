using System.Globalization;
using System.Text.RegularExpressions;
using Quenvar.Localization;

namespace Quenvar.Lirra.Data;

/// <summary>
/// Puts numbers into the descriptions of cards and perks: "{A,percent}" for a card's letter, "{range}" for a perk's value. They are
/// written in the format of the description's language.
/// </summary>
public static partial class DescriptionProcessor
{
    /// <summary>A placeholder in card descriptions. Each screen replaces it with its highlight colour.</summary>
    public const string ReplaceColorKeyword = "[color]";

    [GeneratedRegex(@"\{(?<name>[A-Z])(,(?<type>[a-z]+))?\}")] private static partial Regex CardToken { get; }
    [GeneratedRegex(@"\{(?<name>[a-z0-9_]+)(,(?<type>[a-z]+))?\}")] private static partial Regex PerkToken { get; }

    /// <summary>A card's localised description with the numbers of a level.</summary>
    public static string GetCardDescriptionAtLevel(GameDataCard card, int level, string template, CultureInfo language) =>
        CardToken.Replace(template, token =>
        {
            var value = card.GetValue(char.ToLowerInvariant(token.Groups["name"].Value[0]), level);
            var type = token.Groups["type"].Value;
            var number = Number(type == "second" ? value / 1000 : Scaled(value, type), language);
            return CreateFormattedString(type == "percent", number, ReplaceColorKeyword, language);
        });

    /// <summary>A perk's localised description, for a piece that carries it with some value or for the perk in general.</summary>
    public static string GetPerkDescription(GameDataEquipmentPerk perk, FP? value, string template, CultureInfo language) =>
        PerkToken.Replace(template, token =>
        {
            var type = token.Groups["type"].Value;
            var text = token.Groups["name"].Value switch
            {
                "range" when value is { } rolled => Number(Scaled(rolled, type), language),
                "range" => Range(perk, type == "percent" ? 100 : 1, language),
                var name => GetMember(perk, name, type, language),
            };
            return CreateFormattedString(type == "percent", text, perk.PerkRank.GetColorCode(false), language);
        });

    /// <summary>The localised description of a computer opponent's perk, with its numbers.</summary>
    public static string GetPerkDescription(GameDataAIPerk perk, string template, string color, CultureInfo language) =>
        PerkToken.Replace(template, token =>
        {
            var type = token.Groups["type"].Value;
            return CreateFormattedString(type == "percent", GetMember(perk, token.Groups["name"].Value, type, language), color, language);
        });

    static string GetMember(GameDataPerk perk, string name, string type, CultureInfo language) =>
        perk.RawDataDict.GetValueOrDefault(name) is { Length: > 0 } raw ? Number(Scaled(FP.Parse(raw), type), language) : "";

    static string CreateFormattedString(bool isPercent, string value, string color, CultureInfo language) =>
        $"<color={color}>{(isPercent ? language.ToPercent(value) : value)}</color>";

    static FP Scaled(FP value, string type) => type == "percent" ? value * 100 : value;

    // Seven digits hide the last bits that a decimal loses in fixed point.
    static string Number(FP value, CultureInfo language) => ((float)value).ToString("G7", language);

    static string Range(GameDataEquipmentPerk perk, int factor, CultureInfo language) => language.ToRange(
        (perk.MinValue * factor).ToString("G15", language), (perk.MaxValue * factor).ToString("G15", language));
}
