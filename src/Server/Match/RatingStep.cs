namespace Quenvar.Lirra.Server;

/// <summary>The change of a rating by one match, and the rating before it.</summary>
sealed record RatingStep(
    [property: JsonPropertyName("room_id")] string RoomID,
    [property: JsonPropertyName("time")] DateTime Time,
    [property: JsonPropertyName("change")] long Change,
    [property: JsonPropertyName("rating")] long Rating,
    [property: JsonPropertyName("is_on_buffer_rating")] bool IsOnBufferRating);

sealed partial class Account
{
    /// <summary>The changes of the last minutes, the oldest first: a match in them can still be voided.</summary>
    [JsonPropertyName("rating_steps")] public List<RatingStep> RatingSteps { get; init; } = [];

    /// <summary>Changes the rating after a match. A rank is held until its lower bound is lost too.</summary>
    public void ChangeRating(string roomID, long change, GameData data, DateTime now)
    {
        var user = Data.User;
        var rank = user.GetPVPRank(data);
        RatingSteps.RemoveAll(step => now - step.Time > MatchOutcomes.ReportDeadline);
        RatingSteps.Add(new(roomID, now, change, user.PVPRating, user.IsOnBufferRating));
        user.PVPRating = Math.Max(0, user.PVPRating + change);
        user.IsOnBufferRating = rank != null && user.PVPRating < rank.PVPRatingRequire && user.PVPRating >= rank.PVPRatingDemotion;
    }

    /// <summary>Gives the player the rating and the rank that he would have if a match had not changed them.</summary>
    public void UndoRating(string roomID, GameData data)
    {
        var index = RatingSteps.FindIndex(step => step.RoomID == roomID);
        if (index < 0)
            return;
        var undone = RatingSteps[index];
        RatingStep[] later = [.. RatingSteps.Skip(index + 1)];
        RatingSteps.RemoveRange(index, RatingSteps.Count - index);
        (Data.User.PVPRating, Data.User.IsOnBufferRating) = (undone.Rating, undone.IsOnBufferRating);
        foreach (var step in later)
            ChangeRating(step.RoomID, step.Change, data, step.Time);
    }
}
