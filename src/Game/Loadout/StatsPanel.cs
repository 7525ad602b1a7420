namespace Quenvar.Lirra.Loadout;

/// <summary>Health, attack, defence and power of a preset, optionally beside what they would be with another piece.</summary>
public sealed class StatsPanel : Component
{
    [Element] EquipmentStatHolder hpStat = null!;
    [Element] EquipmentStatHolder atkStat = null!;
    [Element] EquipmentStatHolder defStat = null!;
    [Element] EquipmentStatHolder powerStat = null!;

    static int PlayerLevel => CurrentPlayer.Profile.Level;

    public void Show(Preset preset)
    {
        var (hp, atk, def) = GetStats(preset.Equipments);
        hpStat.SetStatValue(hp);
        atkStat.SetStatValue(atk);
        defStat.SetStatValue(def);
        powerStat.SetStatValue(preset.Power);
    }

    /// <summary>Compares with another piece in place of the worn one.</summary>
    public void Compare(Preset preset, PlayerEquipment equipment)
    {
        Show(preset);
        PlayerEquipment[] worn = [.. preset.Equipments.Where(other => other.GetSlotType() != equipment.GetSlotType()), equipment];
        var (hp, atk, def) = GetStats(worn);
        hpStat.SetComparisonStatValue(hp);
        atkStat.SetComparisonStatValue(atk);
        defStat.SetComparisonStatValue(def);
        powerStat.SetComparisonStatValue(EquipmentPowerCalculator.GetEquipmentsPower(GameData.Current, PlayerLevel, worn));
    }

    static (int HP, int Atk, int Def) GetStats(IEnumerable<PlayerEquipment> equipments)
    {
        var stats = PlayerStatsCalculator.GetTotalStats(GameData.Current, PlayerLevel, equipments, totalDef: true).Floor();
        return ((int)stats.MaxHP, (int)stats.ATK, (int)stats.DEF);
    }
}
