namespace Quenvar.Lirra.Data;

/// <summary>A computer opponent on his way into a match.</summary>
/// <param name="AIName">What the player reads.</param>
/// <param name="PVPRating">What the player believes.</param>
public sealed record AIBattleData(AIEquipment AIEquipment, string AIName, int PVPRating)
{
    /// <summary>Fits the name.</summary>
    public string Gender { get; init; } = Data.Gender.Male;
    public BossData? BossData { get; init; }
    public GameDataAIPerk[] Perks { get; init; } = [];

    /// <summary>He may hold one card more than once, as the campaign's opponents do.</summary>
    public bool IsCampaignAI { get; init; }

    /// <summary>How he fights; a boss by the share of his health that is left.</summary>
    public string GetDifficulty(FP remaining) => BossData?.GetDifficulty(remaining) ?? AIEquipment.AIDifficulty;
}
