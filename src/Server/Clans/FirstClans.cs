namespace Quenvar.Lirra.Server;

/// <summary>Stores the clans of the content, with their residents, at a server's first start.</summary>
sealed class FirstClans : ServerFeature
{
    IEnumerable<(ClanData Data, int LowestLevel)> Authored => Server.Content.Clans
        .Select(row => (row.Read<ClanData>(), (int?)row.Values["declines_below_level"] ?? 0));

    public override void Start()
    {
        // Residents never leave by themselves, so once these clans are stored, the index is never empty again.
        if (Documents.Query(StoredClan.ByStrength).Count() > 0)
            return;
        var residents = Feature<Residents>();
        foreach (var (data, lowestLevel) in Authored)
        {
            var clan = Documents.Add(data.ID, new StoredClan { Data = data, Residents = new() { LowestLevel = lowestLevel } });
            foreach (var resident in residents.All.Where(resident => resident.ClanID == data.ID)
                .OrderByDescending(resident => resident.Level))
                Feature<Memberships>().Add(residents.GetAccount(resident), clan, (Role)resident.Role, Now.AddDays(-2 * resident.Level));
        }
    }

    public override IEnumerable<string> CheckContent()
    {
        var residents = Feature<Residents>().All;
        foreach (var (clan, _) in Authored)
        {
            if (!clan.Badge.IsKnown(GameData) || GameData.GetGameDataCountry(clan.Country) == null)
                yield return $"clan {clan.ID} has an unknown badge or country";
            if (residents.Count(resident => resident.ClanID == clan.ID && (Role)resident.Role == Role.Leader) != 1)
                yield return $"clan {clan.ID} needs exactly one leader";
        }
    }
}
