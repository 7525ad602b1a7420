namespace Quenvar.Lirra.Server;

sealed class MarkCardSeenAction : GameAction<MarkCardSeenRequest, NoData>
{
    protected override NoData Answer(MarkCardSeenRequest request, Account player) => player.Data.Cards.MarkSeen(request.CardDataIDs);
}

sealed class MarkEquipmentSeenAction : GameAction<MarkEquipmentSeenRequest, NoData>
{
    protected override NoData Answer(MarkEquipmentSeenRequest request, Account player) =>
        player.Data.Equipments.MarkSeen(request.EquipmentIDs);
}

sealed class MarkCosmeticItemsSeenAction : GameAction<MarkCosmeticItemsSeenRequest, NoData>
{
    protected override NoData Answer(MarkCosmeticItemsSeenRequest request, Account player) =>
        player.Data.Cosmetics.MarkSeen(request.CosmeticIDs);
}

sealed class MarkDeclinedSeenAction : GameAction<MarkDeclinedSeenRequest, NoData>
{
    protected override NoData Answer(MarkDeclinedSeenRequest request, Account player)
    {
        request.Apply(player.Data);
        return new();
    }
}

static class SeenMarks
{
    public static NoData MarkSeen(this IEnumerable<PlayerItem> items, string[] ids)
    {
        // No game names more ids than the player has items.
        var seen = ids.Take(items.Count()).ToHashSet();
        foreach (var item in items.Where(item => seen.Contains(item.GetItemDatabaseID() ?? item.GetItemGameDataID())))
            item.IsNew = false;
        return new();
    }
}
