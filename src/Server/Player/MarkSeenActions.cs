/*
 * Clears the IsNew mark on the cards, equipment or cosmetics that a request names through the
 * shared MarkSeen, while the request about declined things applies itself to the player data.
 */
namespace Quenvar.Lirra.Server;

sealed class MarkCardSeenAction : GameAction<MarkCardSeenRequest>
{
    protected override void Execute(MarkCardSeenRequest request, Account player) => player.Data.Cards.MarkSeen(request.CardDataIDs);
}

sealed class MarkEquipmentSeenAction : GameAction<MarkEquipmentSeenRequest>
{
    protected override void Execute(MarkEquipmentSeenRequest request, Account player) =>
        player.Data.Equipments.MarkSeen(request.EquipmentIDs);
}

sealed class MarkCosmeticItemsSeenAction : GameAction<MarkCosmeticItemsSeenRequest>
{
    protected override void Execute(MarkCosmeticItemsSeenRequest request, Account player) =>
        player.Data.Cosmetics.MarkSeen(request.CosmeticIDs);
}

sealed class MarkDeclinedSeenAction : GameAction<MarkDeclinedSeenRequest>
{
    protected override void Execute(MarkDeclinedSeenRequest request, Account player) => request.Apply(player.Data);
}

static class SeenMarks
{
    public static void MarkSeen(this IEnumerable<PlayerItem> items, string[] ids)
    {
        // No game names more ids than the player has items.
        var seen = ids.Take(items.Count()).ToHashSet();
        // An item goes by its database id, or by its game-data id if the first is null. Ids that
        // match no item have no effect, and repeated ids collapse in the set.
        foreach (var item in items.Where(item => seen.Contains(item.GetItemDatabaseID() ?? item.GetItemGameDataID())))
            item.IsNew = false;
    }
}
