/*
 * Adds, scales and rounds the four combat values of a fighter component by component. The type is
 * immutable, so each operation returns a new value.
 */
namespace Quenvar.Lirra.Data;

/// <summary>A fighter's health, attack, defence and poise.</summary>
public readonly record struct PlayerStats(FP MaxHP, FP ATK, FP DEF, FP POISE)
{
    public static PlayerStats Zero => default;

    public static PlayerStats operator +(PlayerStats a, PlayerStats b) =>
        new(a.MaxHP + b.MaxHP, a.ATK + b.ATK, a.DEF + b.DEF, a.POISE + b.POISE);
    public static PlayerStats operator *(PlayerStats stats, FP factor) =>
        new(stats.MaxHP * factor, stats.ATK * factor, stats.DEF * factor, stats.POISE * factor);
    /// <summary>
    /// Multiplies pair by pair, so one side acts as a set of factors. A factor left at zero wipes
    /// out its stat; a neutral factor is one.
    /// </summary>
    public static PlayerStats operator *(PlayerStats a, PlayerStats b) =>
        new(a.MaxHP * b.MaxHP, a.ATK * b.ATK, a.DEF * b.DEF, a.POISE * b.POISE);

    public PlayerStats Floor() => new(FPMath.Floor(MaxHP), FPMath.Floor(ATK), FPMath.Floor(DEF), FPMath.Floor(POISE));

    public override string ToString() => $"MaxHP: {MaxHP}, ATK: {ATK}, DEF: {DEF}, Poise: {POISE}";
}
