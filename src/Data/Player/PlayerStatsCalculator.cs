namespace Quenvar.Lirra.Data;

/// <summary>Calculates a fighter's stats: the level gives health, the weapon attack and poise, the armour defence.</summary>
public static class PlayerStatsCalculator
{
    /// <param name="totalDef">Screens show the sum of the armour; in a fight its average counts.</param>
    public static PlayerStats GetTotalStats(GameData data, int playerLevel, IEnumerable<PlayerEquipment> equipments, bool totalDef = false)
    {
        FP attack = default, defence = default, poise = default;
        foreach (var equipment in equipments)
        {
            var stat = GetEquipmentStat(data, equipment);
            if (equipment.GetWeaponType(data) is { } weapon)
            {
                attack = stat;
                poise = data.GameConfig.GetPoiseHealth(weapon);
            }
            else
                defence += stat;
        }
        return new((int)data.GetCharacterHp(playerLevel), attack,
            totalDef ? defence : FPMath.Floor(defence / (data.GameConfig.PresetEquipmentAmount - 1)), poise);
    }

    /// <summary>The stat of a piece: all its points, multiplied by the factor of its kind and rounded up.</summary>
    public static FP GetEquipmentStat(GameData data, PlayerEquipment equipment) =>
        FPMath.Ceiling(equipment.GetTotalStats() * (equipment.GetGameData(data)?.StatValueMultiplierFP ?? FP.One));
}
