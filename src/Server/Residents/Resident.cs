using System.Security.Cryptography;
using System.Text;

namespace Quenvar.Lirra.Server;

/// <summary>A made-up player as the content describes him. His present state is in the <see cref="Account"/> of the same id.</summary>
sealed record Resident
{
    [JsonPropertyName("player_id")] public string ID { get; init; } = "";
    [JsonPropertyName("name")] public string Name { get; init; } = "";
    [JsonPropertyName("gender")] public string Gender { get; init; } = "";
    [JsonPropertyName("level")] public int Level { get; init; }
    [JsonPropertyName("weapon")] public WeaponType Weapon { get; init; } = WeaponType.LongSword;

    /// <summary>The rating around which his own varies.</summary>
    [JsonPropertyName("pvp_rating")] public int UsualRating { get; init; }

    /// <summary>The clan in which he begins, if any, and his role there.</summary>
    [JsonPropertyName("clan_id")] public string ClanID { get; init; } = "";
    [JsonPropertyName("role")] public int Role { get; init; }

    /// <summary>The hours (UTC) at which he gets up and goes to bed.</summary>
    [JsonPropertyName("awake")] public int[] Awake { get; init; } = [0, 24];
    [JsonPropertyName("talkative")] public double Talkative { get; init; }
    [JsonPropertyName("donates")] public int Donates { get; init; }

    /// <summary>A code that new players can enter when no person has invited them.</summary>
    [JsonPropertyName("referral_code")] public string? ReferralCode { get; init; }

    public bool IsAwake(DateTime time) => time.Hour >= Awake[0] && time.Hour < Awake[1];

    /// <summary>
    /// A random source that is the same for the same topic and number (of a day, an hour, an event). So a resident's past can be calculated
    /// later, with the same result each time.
    /// </summary>
    public Random GetChance(string topic, long number = 0) =>
        new(BitConverter.ToInt32(SHA256.HashData(Encoding.UTF8.GetBytes($"{ID}/{topic}/{number}"))));

    /// <summary>His rating during a day: a slow swing of some weeks, and that day's luck.</summary>
    public long GetRating(DateTime day)
    {
        var number = DateOnly.FromDateTime(day).DayNumber;
        var form = GetChance("form");
        var period = form.Next(20, 70);
        var phase = form.NextDouble();
        var reach = Math.Min(UsualRating * 0.3, 40 + UsualRating * 0.04);
        var swing = Math.Sin(2 * Math.PI * ((double)number / period + phase));
        var luck = GetChance("luck", number).NextDouble() - 0.5;
        return UsualRating + (long)(reach * (swing + luck));
    }
}
