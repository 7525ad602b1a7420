namespace Quenvar.Lirra.PlayerManagement;

/// <summary>Decides which offers, events and news are meant for a player.</summary>
public sealed class UserSegmentManager(Player player)
{
    /// <summary>The segment of all players.</summary>
    public const int AllPlayerSegment = 1;

    UserSegmentData[]? pushed;

    public Signal UserSegmentDataChanged { get; } = new();

    /// <summary>Whether the player belongs to a segment now. False for an unknown segment.</summary>
    public bool IsPartOfSegment(int segmentID)
    {
        if (segmentID == AllPlayerSegment)
            return true;
        var segment = Array.Find(pushed ?? GameData.Current.UserSegments, segment => segment.IsActive && segment.ID == segmentID);
        return Check.That(segment != null, "Segment does not exist.")
            && segment!.IsIncluding(player.Data.GetSegmentValues(GameData.Current));
    }

    public IEnumerable<GameProduct> FilterGameProducts(IEnumerable<GameProduct> products) =>
        products.Where(product => IsPartOfSegment(product.UserSegment));

    /// <summary>Replaces the segments by those that the server has sent.</summary>
    internal void Refresh(UserSegmentData[] segments)
    {
        pushed = segments;
        UserSegmentDataChanged.Raise();
    }
}
