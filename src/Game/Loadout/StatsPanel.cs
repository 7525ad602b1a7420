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

    /// <summary>Compares with an owned piece in place of the worn one.</summary>
    public void Compare(Preset preset, PlayerEquipment equipment)
    {
        PlayerEquipment[] worn = [.. Without(preset, equipment.GetSlotType()), equipment];
        var (hp, atk, def) = GetStats(worn);
        Compare(preset, hp, atk, def, EquipmentPowerCalculator.GetEquipmentsPower(GameData.Current, PlayerLevel, worn));
    }

    /// <summary>Compares with the best new piece of a kind that the player does not own.</summary>
    public void Compare(Preset preset, GameDataEquipment piece)
    {
        var (hp, atk, def) = GetStats(Without(preset, piece.SlotID));
        var best = (int)GameData.Current.GetStartingStat(piece).Max;
        (atk, def) = piece.IsWeapon ? (atk + best, def) : (atk, def + best);
        Compare(preset, hp, atk, def, EquipmentPowerCalculator.GetEquipmentPowerByStat(GameData.Current, hp, atk, def));
    }

    void Compare(Preset preset, int hp, int atk, int def, int power)
    {
        Show(preset);
        hpStat.SetComparisonStatValue(hp);
        atkStat.SetComparisonStatValue(atk);
        defStat.SetComparisonStatValue(def);
        powerStat.SetComparisonStatValue(power);
    }

    static IEnumerable<PlayerEquipment> Without(Preset preset, EquipmentSlotType slot) =>
        preset.Equipments.Where(equipment => equipment.GetSlotType() != slot);

    static (int HP, int Atk, int Def) GetStats(IEnumerable<PlayerEquipment> equipments)
    {
        var stats = PlayerStatsCalculator.GetTotalStats(GameData.Current, PlayerLevel, equipments, totalDef: true).Floor();
        return ((int)stats.MaxHP, (int)stats.ATK, (int)stats.DEF);
    }
}
