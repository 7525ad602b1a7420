namespace Quenvar.Lirra.Data;

/// <summary>A computer opponent, prepared for a match.</summary>
/// <param name="AIName">The name that the player sees.</param>
/// <param name="PVPRating">The rating that the player sees.</param>
public sealed record AIBattleData(AIEquipment AIEquipment, string AIName, int PVPRating)
{
    /// <summary>The gender that belongs to the name.</summary>
    public string Gender { get; init; } = Data.Gender.Male;
    public BossData? BossData { get; init; }
    public GameDataAIPerk[] Perks { get; init; } = [];

    /// <summary>The opponents of the campaign may hold one card more than once.</summary>
    public bool IsCampaignAI { get; init; }

    /// <summary>The difficulty of the opponent; that of a boss depends on its remaining health.</summary>
    public string GetDifficulty(FP remaining) => BossData?.GetDifficulty(remaining) ?? AIEquipment.AIDifficulty;
}
