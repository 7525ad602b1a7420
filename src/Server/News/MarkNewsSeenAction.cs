namespace Quenvar.Lirra.Server;

sealed partial class Account
{
    /// <summary>The values of the news types that the player has seen.</summary>
    [JsonPropertyName("seen_news_types")] public HashSet<string> SeenNewsTypes { get; init; } = [];
}

sealed class MarkNewsSeenAction : GameAction<MarkNewsSeenRequest>
{
    protected override void Execute(MarkNewsSeenRequest request, Account player)
    {
        if (!NewsType.Members!.Contains(request.NewsType))
            throw new Refused(ErrorCode.BadRequest);
        player.SeenNewsTypes.Add(request.NewsType.Value);
    }
}
