namespace Quenvar.Lirra.BattleUI;

/// <summary>One of the extras of a chapter, and whether it is done.</summary>
public sealed class ChallengeInfoItem : Component
{
    [Element] Icon mark = null!;
    [Element] Label description = null!;

    public void Init(ChallengeInfo challenge)
    {
        mark.Symbol = challenge.IsCompleted ? "check" : "star";
        mark.Color = World.Screen.Painter.FindColor(challenge.IsCompleted ? "success" : "soot500");
        description.Text = challenge.Description;
        description.Color = World.Screen.Painter.FindColor(challenge.IsCompleted ? "textPrimary" : "textSecondary");
    }
}
