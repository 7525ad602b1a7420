using System.Text.Json;
using Quenvar.Json;

namespace Quenvar.Lirra.Server;

sealed partial class Account
{
    /// <summary>A made-up player. He has no secret and no social account, so nobody can sign in as him.</summary>
    [JsonPropertyName("is_resident")] public bool IsResident { get; init; }
}

/// <summary>The made-up players who fill boards, clans and events. Each has an ordinary account under his id.</summary>
sealed class Residents : ServerFeature
{
    public IReadOnlyList<Resident> All =>
        field ??= [.. Server.Content.Residents.Select(row => row.Values.Deserialize<Resident>(JsonText.Options)!)];

    /// <summary>Null for the id of a person.</summary>
    public Resident? Find(string id) => All.FirstOrDefault(resident => resident.ID == id);

    /// <summary>Makes the account if need be, so that another feature's <see cref="ServerFeature.Start"/> may come first.</summary>
    public Account GetAccount(Resident resident) =>
        Documents.Find<Account>(resident.ID) ?? Documents.Add(resident.ID, ResidentMaker.Make(resident, GameData, Now));

    public override void Start() => BringToToday();

    /// <summary>Their days pass only when a person is there to see it.</summary>
    public override void BeginDay(Account player)
    {
        if (!player.IsResident)
            BringToToday();
    }

    void BringToToday()
    {
        var (last, today) = (Documents.FindOrAdd<ResidentsDay>(""), Today);
        if (last.Day >= today)
            return;
        foreach (var resident in All)
        {
            var account = GetAccount(resident);
            var rating = account.Data.User.PVPRating;
            ResidentCareer.Advance(resident, account.Data, last.Day ?? today, today);
            Report(account, new RatingChanged(account.Data.User.PVPRating - rating));
        }
        last.Day = today;
    }

    /// <summary>The day to which the residents' accounts have been brought.</summary>
    [Stored("residents_day")]
    sealed class ResidentsDay
    {
        [JsonPropertyName("day")] public DateTime? Day { get; set; }
    }
}
