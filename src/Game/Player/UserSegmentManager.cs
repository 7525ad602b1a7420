namespace Quenvar.Lirra.PlayerManagement;

/// <summary>Knows which offers, events and news are meant for a player.</summary>
public sealed class UserSegmentManager(Player player)
{
    /// <summary>The segment of all players.</summary>
    public const int AllPlayerSegment = 1;

    UserSegmentData[]? pushed;

    public event Action? UserSegmentDataChanged;

    /// <summary>Whether the player belongs to a segment now. To one that does not exist nobody does.</summary>
    public bool IsPartOfSegment(int segmentID)
    {
        if (segmentID == AllPlayerSegment)
            return true;
        var segment = (pushed ?? GameData.Current.UserSegments).FirstOrDefault(segment => segment.IsActive && segment.ID == segmentID);
        return Check.That(segment != null, "Segment does not exist.") && segment!.IsIncluding(player.Data.GetSegmentValues(GameData.Current));
    }

    public IEnumerable<GameProduct> FilterGameProducts(IEnumerable<GameProduct> products) => products.Where(product => IsPartOfSegment(product.UserSegment));

    /// <summary>The server has other segments from now on.</summary>
    internal void Refresh(UserSegmentData[] segments)
    {
        pushed = segments;
        UserSegmentDataChanged?.Invoke();
    }
}
