using System.Globalization;

namespace Quenvar.Lirra.Data;

/// <summary>A group of players, used to select who gets offers, events and news.</summary>
public sealed record UserSegmentData
{
    [JsonPropertyName("segment_id")] public int ID { get; init; }
    [JsonPropertyName("segment_name")] public string Name { get; init; } = "";
    [JsonPropertyName("segment_desc")] public string Description { get; init; } = "";
    [JsonPropertyName("segment_data"), PackedJson] public SegmentEvaluator[] Evaluators { get; init; } = [];
    [JsonPropertyName("is_active"), TrueByDefault] public bool IsActive { get; init; }
    [JsonPropertyName("is_shown")] public bool IsShown { get; init; }

    /// <summary>Whether a player belongs to the group. Everybody belongs to an inactive one.</summary>
    public bool IsIncluding(ParameterValues player) => !IsActive || Evaluators.All(rule => rule.Evaluate(player));
}

/// <summary>The values of a player that segments can compare.</summary>
public sealed record ParameterValues(
    string PlayerID, long HardCurrency, long SoftCurrency, long PVPRating, int Level, string Region, bool TutorialFinished);

/// <summary>One condition of a segment: a value of the player compared with one of its own.</summary>
public sealed record SegmentEvaluator
{
    [JsonPropertyName("table")] public string Table { get; init; } = "user";
    [JsonPropertyName("param")] public string Parameter { get; init; } = "";
    [JsonPropertyName("op")] public string Operator { get; init; } = "";
    [JsonPropertyName("Value")] public string Value { get; init; } = "";

    public bool Evaluate(ParameterValues player) => Parameter switch
    {
        "player_id" => Value.Split(',', StringSplitOptions.TrimEntries).Contains(player.PlayerID),
        "hard_currency" => IsMetBy(player.HardCurrency),
        "soft_currency" => IsMetBy(player.SoftCurrency),
        "pvp_rating" => IsMetBy(player.PVPRating),
        "level" => IsMetBy(player.Level),
        "region" => Allows(string.Compare(player.Region, Value, StringComparison.InvariantCulture)),
        "tutorial_finished" => bool.TryParse(Value, out var wanted) && Allows(player.TutorialFinished.CompareTo(wanted)),
        _ => false,
    };

    bool IsMetBy(long value) => long.TryParse(Value, CultureInfo.InvariantCulture, out var wanted) && Allows(value.CompareTo(wanted));

    /// <param name="comparison">Of the player's value with <see cref="Value"/>, as <see cref="IComparable"/> returns it.</param>
    bool Allows(int comparison) => Operator switch
    {
        "equal_to" => comparison == 0,
        "greater_than" => comparison > 0,
        "greater_than_or_equal_to" => comparison >= 0,
        "less_than" => comparison < 0,
        "less_than_or_equal_to" => comparison <= 0,
        _ => false,
    };
}

public sealed partial class GameData
{
    /// <summary>Whether a player belongs to an active segment. False if it is missing or inactive.</summary>
    public bool IsInSegment(int segmentID, PlayerData player) =>
        UserSegments.Any(segment => segment.IsActive && segment.ID == segmentID && segment.IsIncluding(player.GetSegmentValues(this)));
}
