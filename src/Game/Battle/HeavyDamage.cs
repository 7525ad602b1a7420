using Quenvar.Lirra.Effects;

namespace Quenvar.Lirra.BattleUI;

/// <summary>Reddens both edges of the screen when the player's own fighter takes a heavy hit.</summary>
public sealed class HeavyDamage : Component
{
    [Element] Panel left = null!;
    [Element] Panel right = null!;
    GlowUI[] edges = [];

    protected override void OnWake() => edges = [new(left), new(right)];

    public void Play()
    {
        foreach (var edge in edges)
            edge.FadeInAndOut(Color.White, startTime: 0, totalGlowDuration: .55f, fadeIn: .12f, fadeOut: .4f, transparency: 1);
    }

    protected override void OnFrame()
    {
        foreach (var edge in edges)
            edge.Update(Clock.Delta);
    }
}
