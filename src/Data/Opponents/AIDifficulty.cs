namespace Quenvar.Lirra.Data;

/// <summary>How hard a computer opponent is.</summary>
public sealed class AIDifficulty : QVStringEnum<AIDifficulty>
{
    public static readonly AIDifficulty Normal = new("Normal");
    public static readonly AIDifficulty Hard = new("Hard");
    public static readonly AIDifficulty Impossible = new("Impossible");

    AIDifficulty(string value) : base(value) { }
}

/// <summary>The fighting style of a computer opponent, used only to select one.</summary>
public sealed class AIStyle : QVStringEnum<AIStyle>
{
    public static readonly AIStyle Aggressive = new("Aggressive");
    public static readonly AIStyle Defensive = new("Defensive");

    AIStyle(string value) : base(value) { }
}
