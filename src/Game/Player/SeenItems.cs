namespace Quenvar.Lirra.PlayerManagement;

/// <summary>
/// Items that the player is looking at. They keep their "new" marks while the screen is open; when it closes,
/// <see cref="Save"/> takes the marks off and tells the server, once for all.
/// </summary>
public sealed class SeenItems(PlayerData data)
{
    readonly HashSet<PlayerItem> pending = [];

    public void Add(params IEnumerable<PlayerItem> items) => pending.UnionWith(items.Where(item => item.IsNew));

    public void Save()
    {
        PlayerItem[] seen = [.. pending];
        pending.Clear();
        foreach (var item in seen)
            item.IsNew = false;

        Send<PlayerCard>(ids => new MarkCardSeenRequest(ids), data.Cards.RaiseChanged);
        Send<PlayerEquipment>(ids => new MarkEquipmentSeenRequest(ids), data.Equipments.RaiseChanged);
        Send<BasePlayerCosmetic>(ids => new MarkCosmeticItemsSeenRequest(ids), data.RaiseCosmeticDataChanged);

        void Send<T>(Func<string[], GameRequest<NoData>> request, Action changed) where T : PlayerItem
        {
            string[] ids = [.. seen.OfType<T>().Select(item => item.GetItemDatabaseID() ?? item.GetItemGameDataID())];
            if (ids.Length == 0)
                return;
            CurrentPlayer.Send(request(ids));
            changed();
        }
    }
}
