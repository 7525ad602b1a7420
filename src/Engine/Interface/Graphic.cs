using System.Numerics;

namespace Quenvar.Engine;

/// <summary>A component that draws on the screen.</summary>
public abstract class Graphic : Measured
{
    /// <summary>Multiplies the colours of the picture.</summary>
    public Color Tint { get; set; } = Color.White;
    public float Alpha { get => Tint.A / 255f; set => Tint = Tint with { A = (byte)(Math.Clamp(value, 0, 1) * 255 + 0.5f) }; }

    /// <summary>0 in colour, 1 grey.</summary>
    public float Grey { get; set; }

    /// <summary>Set only for graphics that are drawn by a shader of their own.</summary>
    public Material? Material { get; set; }

    /// <summary>Keeps the pointer from reaching what is drawn behind.</summary>
    public bool BlocksPointer { get; set; }

    protected internal abstract void Draw(DrawPass pass);

    protected IPainter Painter => World.Screen.Painter;
}

/// <summary>Draws a panel of the style, such as a sheet or a tag.</summary>
public sealed class Panel : Graphic
{
    Surface surface;

    public Panel() => BlocksPointer = true;

    public string Style { get; set => Change(ref field, value); } = "sheet";
    public ControlState State { get; set; }
    public Color? Color { get; set; }

    public override float PreferredWidth => Painter.FindMeasures(Style)?.Width ?? 0;
    public override float PreferredHeight(float width) => Painter.FindMeasures(Style)?.Height ?? 0;
    protected internal override void Draw(DrawPass pass) => surface.Draw(pass, this, Style, State, Color);
}

/// <summary>Caches the picture of a panel until its style, state or colour changes.</summary>
struct Surface
{
    const float FadeSeconds = 0.12f;

    PanelPicture? picture, fading;
    Ground? ground;
    float shift;
    double fadeEnd;

    /// <param name="fades">The previous state fades out over the new one. A press shows at once.</param>
    public void Draw(DrawPass pass, Graphic owner, string style, ControlState state, Color? color = null, bool fades = false)
    {
        if (style.Length == 0)
            return;
        if (picture == null || picture.Style != style || picture.State != state || picture.Color != color)
        {
            fading = fades && picture?.Style == style && !state.HasFlag(ControlState.Pressed) ? picture : null;
            fadeEnd = owner.Clock.UnscaledTime - owner.Clock.UnscaledDelta + FadeSeconds;
            picture = new(style, state) { Color = color };
            ground = new(style, state & (ControlState.Disabled | ControlState.Selected));
            shift = owner.World.Screen.Painter.FindShift(style, state);
        }
        (pass.Ground, pass.ContentShift) = (ground, shift);
        pass.Add(owner, picture);
        if (fading == null)
            return;
        var left = (float)(fadeEnd - owner.Clock.UnscaledTime) / FadeSeconds;
        if (left > 0)
            pass.Add(owner, fading, default, pass.Size, tint: owner.Tint with { A = (byte)(owner.Tint.A * left) });
        else
            fading = null;
    }
}

/// <summary>The edge from which a fill grows.</summary>
public enum FillFrom { Left, Right, Bottom, Top }

/// <summary>Shows a picture by its path, or one that was made in code.</summary>
public sealed class Image : Graphic
{
    public Image() => BlocksPointer = true;

    public string Sprite { get; set { field = value; Picture = value.Length > 0 ? new SpritePicture(value) : null; } } = "";
    public Picture? Picture { get; set; }

    /// <summary>How much of the picture shows, 0 to 1.</summary>
    public float Fill { get; set => field = Math.Clamp(value, 0, 1); } = 1;
    public FillFrom FillFrom { get; set; }

    protected internal override void Draw(DrawPass pass)
    {
        var picture = Picture is SpritePicture sprite ? World.RenderedPictures?.Invoke(sprite.Path) ?? sprite : Picture;
        if (picture != null)
            pass.Add(this, picture, default, pass.Size, Part(Fill, FillFrom));
    }

    internal static Vector4 Part(float fill, FillFrom from) => from switch
    {
        FillFrom.Left => new(0, 0, fill, 1),
        FillFrom.Right => new(1 - fill, 0, 1, 1),
        FillFrom.Bottom => new(0, 1 - fill, 1, 1),
        _ => new(0, 0, 1, fill),
    };
}

/// <summary>An icon of the style by its name.</summary>
public sealed class Icon : Graphic
{
    IconPicture? picture;

    public string Symbol { get; set => Change(ref field, value); } = "";
    public Color? Color { get; set; }

    /// <summary>The preferred side length.</summary>
    public float Size { get; set => Change(ref field, value); } = 30;

    public override float PreferredWidth => Size;
    public override float PreferredHeight(float width) => Size;

    protected internal override void Draw(DrawPass pass)
    {
        if (Symbol.Length == 0)
            return;
        if (picture == null || picture.Name != Symbol || picture.Color != Color || picture.Ground != pass.Ground)
            picture = new(Symbol) { Color = Color, Ground = pass.Ground };
        pass.Add(this, picture);
    }
}

/// <summary>Shows a 3D stage, which is drawn only while this is on the screen.</summary>
public sealed class StageView : Graphic
{
    public RenderView View { get; } = new();
    public Stage? Stage { get => View.Stage; set => View.Stage = value; }

    protected internal override void Draw(DrawPass pass)
    {
        if (Stage != null)
            pass.Add(this, null, default, pass.Size, view: View);
    }
}
