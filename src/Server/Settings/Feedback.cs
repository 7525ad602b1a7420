using System.Globalization;
using Quenvar.Build;

namespace Quenvar.Lirra.Server;

/// <summary>What one player said about the game.</summary>
[Stored("feedback")]
public sealed record Feedback(
    [property: JsonPropertyName("time")] DateTime Time,
    [property: JsonPropertyName("player_id")] string PlayerID,
    [property: JsonPropertyName("player_name")] string PlayerName,
    [property: JsonPropertyName("version")] string Version,
    [property: JsonPropertyName("language")] string Language,
    [property: JsonPropertyName("stars")] int Stars,
    [property: JsonPropertyName("message")] string Message)
{
    /// <summary>Reads all feedback of a store, the oldest first. The store may belong to a running server of another version.</summary>
    public static IReadOnlyList<Feedback> ReadAll(string folder)
    {
        var path = Path.Combine(folder, StoreOwner.FileName);
        if (!File.Exists(path))
            return [];
        using var store = new StoreReader(path);
        return [.. store.ReadAll<Feedback>().OrderBy(one => one.Time)];
    }

    /// <summary>One line for a terminal, without the characters that could move its cursor or turn its text around.</summary>
    public string ToLine() => string.Concat($"{Time:yyyy-MM-dd HH:mm} {Stars}/5 {PlayerName} ({PlayerID}, {Version}, {Language}): {Message}"
        .Select(letter => char.IsControl(letter) || char.GetUnicodeCategory(letter) == UnicodeCategory.Format ? ' ' : letter));
}

sealed class SendAppFeedbackAction : GameAction<SendAppFeedbackRequest>
{
    readonly Throttle limit = new(5, TimeSpan.FromDays(1) / 5);

    protected override void Execute(SendAppFeedbackRequest request, Account player)
    {
        if (request.Stars is < 1 or > SendAppFeedbackRequest.MaxStars || !SendAppFeedbackRequest.IsValidMessage(request.Message, GameData))
            throw new Refused(ErrorCode.BadRequest);
        if (limit.IsSpent(player.ID, Now))
            throw new Refused(ErrorCode.BadRequest, "refused/feedback-limit");
        limit.Spend(player.ID, Now);
        // Only games of the server's own build get this far.
        var user = player.Data.User;
        var version = BuildInfo.GetBuildNumber();
        Documents.Add(Guid.NewGuid().ToString("N"),
            new Feedback(Now, player.ID, user.Name, version, user.LanguageCode, request.Stars, request.Message));
    }
}
