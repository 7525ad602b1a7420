namespace Quenvar.Lirra.Server;

sealed partial class Account
{
    /// <summary>A made-up player. He has no secret and no social account, so nobody can sign in as him.</summary>
    [JsonPropertyName("is_resident")] public bool IsResident { get; init; }
}

/// <summary>The made-up players who fill boards, clans and events. Each has an ordinary account under his id.</summary>
sealed class Residents : ServerFeature
{
    const int ResidentsPerTick = 8;

    /// <summary>After a longer time without a server, the residents have only lived through its last days.</summary>
    const int MaxMissedDays = 100;

    Dictionary<string, Resident>? byID;
    bool isBehind;

    public IReadOnlyList<Resident> All =>
        field ??= [.. Server.Content.Residents.Select(row => row.Read<Resident>())];

    /// <summary>Null for the id of a person.</summary>
    public Resident? Find(string id) => (byID ??= All.ToDictionary(resident => resident.ID)).GetValueOrDefault(id);

    /// <summary>Makes the account if need be, so that another feature's <see cref="ServerFeature.Start"/> may come first.</summary>
    public Account GetAccount(Resident resident) =>
        Documents.Find<Account>(resident.ID) ?? Documents.Add(resident.ID, ResidentMaker.Make(resident, GameData, Now));

    public override void Start()
    {
        do
            Tick();
        while (isBehind);
    }

    public override bool IsBehind => isBehind;

    /// <summary>Brings the next few residents to today.</summary>
    public override void Tick()
    {
        var last = Documents.FindOrAdd<ResidentsDay>("");
        var today = Today;
        isBehind = false;
        if (last.Day >= today)
            return;
        var target = last.Target ??= today;
        var from = new[] { last.Day ?? target, target.AddDays(-MaxMissedDays) }.Max();
        foreach (var resident in All.Skip(last.Done).Take(ResidentsPerTick))
        {
            var account = GetAccount(resident);
            var rating = account.Data.User.PVPRating;
            ResidentCareer.Advance(resident, account.Data, GameData, from, target);
            Report(account, new RatingChanged(account.Data.User.PVPRating - rating));
        }
        if ((last.Done += ResidentsPerTick) >= All.Count)
        {
            last.Day = target;
            last.Target = null;
            last.Done = 0;
        }
        isBehind = !(last.Day >= today);
    }

    /// <summary>The day to which the residents' accounts have been brought.</summary>
    [Stored("residents_day")]
    sealed class ResidentsDay
    {
        [JsonPropertyName("day")] public DateTime? Day { get; set; }

        /// <summary>The later day that the first <see cref="Done"/> residents have reached.</summary>
        [JsonPropertyName("target")] public DateTime? Target { get; set; }
        [JsonPropertyName("done")] public int Done { get; set; }
    }
}
