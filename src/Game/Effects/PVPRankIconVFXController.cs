using System.Text.Json.Serialization;

namespace Quenvar.Lirra.Effects;

/// <summary>Lights behind the icon of a rank: the higher the rank, the more of them.</summary>
public sealed class PVPRankIconVFXController : Component
{
    const float TurnSpeed = 12;

    [Element] Panel fire = null!;
    [Element] Panel sparks = null!;
    [Element] Panel glow = null!;
    [Element] Panel bling = null!;
    [Element] Panel lightningMain = null!;
    [Element] Panel lightningSecondary = null!;

    /// <summary>Ranks beyond the last style use that one.</summary>
    public void ApplyVFXStyle(int index)
    {
        var styles = World.Assets.Load<RankIconVFXStyles>("look/rankIcons");
        var style = styles[Math.Clamp(index, 0, styles.Count - 1)];
        foreach (var (panel, color) in new[]
        {
            (fire, style.Fire), (sparks, style.Sparks), (glow, style.Glow), (bling, style.Bling),
            (lightningMain, style.LightningMain), (lightningSecondary, style.LightningSecondary),
        })
        {
            panel.Visible = Color.TryParse(color, out var tint);
            panel.Tint = tint;
        }
    }

    protected override void OnFrame()
    {
        bling.Rect.Rotation += TurnSpeed * Clock.Delta;
        var beat = (float)Clock.Time * 2;
        glow.Rect.Scale = new(1 + .05f * MathF.Sin(beat));
        fire.Rect.Scale = new(1 + .04f * MathF.Sin(beat * 3.1f), 1 + .08f * MathF.Sin(beat * 4.3f));
        sparks.Rect.Rotation -= TurnSpeed / 2 * Clock.Delta;
    }
}

/// <summary>From the lowest ranks to the highest: "look/rankIcons.json".</summary>
public sealed class RankIconVFXStyles : List<RankIconVFXStyle>;

/// <summary>The colours of the lights that a rank has.</summary>
public sealed record RankIconVFXStyle
{
    [JsonPropertyName("fire")] public string? Fire { get; init; }
    [JsonPropertyName("sparks")] public string? Sparks { get; init; }
    [JsonPropertyName("glow")] public string? Glow { get; init; }
    [JsonPropertyName("bling")] public string? Bling { get; init; }
    [JsonPropertyName("lightningMain")] public string? LightningMain { get; init; }
    [JsonPropertyName("lightningSecondary")] public string? LightningSecondary { get; init; }
}
