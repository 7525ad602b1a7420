namespace Quenvar.Lirra.Data;

/// <summary>Tells the server that the player has seen the news of a type.</summary>
public sealed class MarkNewsSeenRequest(NewsType newsType) : GameRequest<NoData>("mark_news_seen")
{
    [Parameter("news_type")] public NewsType NewsType => newsType;
}
