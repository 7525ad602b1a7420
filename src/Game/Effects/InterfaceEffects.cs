namespace Quenvar.Lirra.Effects;

public enum PromotionItemVFXStyles { None, Red, Green, Gold, Purple }

/// <summary>Turns the panel on its object into a frame of travelling light around an offer.</summary>
public sealed class PromotionItemVFX : Component
{
    static readonly Dictionary<PromotionItemVFXStyles, Vector3> colors = new()
    {
        [PromotionItemVFXStyles.Red] = new(1, .36f, .22f), [PromotionItemVFXStyles.Green] = new(.55f, 1, .4f),
        [PromotionItemVFXStyles.Gold] = new(1, .76f, .28f), [PromotionItemVFXStyles.Purple] = new(.66f, .5f, 1),
    };

    /// <summary>The style that suits the colour of an offer's title.</summary>
    public static PromotionItemVFXStyles FindStyle(Color? title) => title is not { } color ? PromotionItemVFXStyles.Gold
        : colors.MinBy(style => Vector3.Distance(style.Value, new Vector3(color.R, color.G, color.B) / 255)).Key;

    public void ApplyPromotionItemVFXStyle(PromotionItemVFXStyles style)
    {
        var frame = Get<Panel>()!;
        frame.Visible = colors.TryGetValue(style, out var color);
        frame.Material = RandomUV1.Apply(new("promotion"));
        frame.Material.Set("frameColor", new Vector4(color, 1));
    }
}

/// <summary>Gives a material a random "phase", so that elements side by side do not shine in step.</summary>
public static class RandomUV1
{
    public static Material Apply(Material material)
    {
        material.Set("phase", new Vector4(Random.Shared.NextSingle(), Random.Shared.NextSingle(), 0, 0));
        return material;
    }
}

/// <summary>Makes a button pulse to draw attention.</summary>
public sealed class FxButtonAnimationHelper : Component
{
    const float Period = 1.8f, BeatTime = .5f;

    /// <summary>The scale at the height of a beat.</summary>
    public Vector2 ButtonScale { get; set; } = new(1.06f, 1.1f);

    protected override void OnFrame() => Rect.Scale =
        Vector2.Lerp(Vector2.One, ButtonScale, MathF.Sin(MathF.PI * Math.Min(1, (float)(Clock.UnscaledTime % Period) / BeatTime)));

    protected override void OnDisable() => Rect.Scale = Vector2.One;
}

/// <summary>The light in the symbol on a loot box, which must be the part in <see cref="Slot"/> of one of its models.</summary>
public sealed class LootBoxSymbolFXController(Model[] models, Color color)
{
    public const GlowSlot Slot = GlowSlot.Face;

    /// <summary>0 unlit, 1 as bright as it gets.</summary>
    public float AlphaControl
    {
        set
        {
            foreach (var model in models)
                model.Glows[(int)Slot] = new(new Vector3(color.R, color.G, color.B) / 200, value, 1.6f, 1, 1, 0, IsVertical: true);
        }
    }
}
