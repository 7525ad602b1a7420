using System.Numerics;

namespace Quenvar.Engine;

/// <summary>
/// One picture on the screen. The canvas lists them in drawing order; the window draws the list and knows nothing else of
/// the interface. Pixels of the window, y down.
/// </summary>
public struct DrawItem
{
    /// <summary>What to draw: a picture of the painter, or a live view of a 3D stage.</summary>
    public Picture? Picture;
    public RenderView? View;

    /// <summary>The owner of a text or a card. Its last one stays until this one is painted.</summary>
    public Graphic? Owner;

    /// <summary>Size of the rectangle in its own pixels, before it is moved, turned and scaled.</summary>
    public Vector2 Size;
    public Matrix3x2 Place;

    /// <summary>The part of the rectangle that shows, 0 to 1 (left, top, right, bottom): fills and bars.</summary>
    public Vector4 Part;

    /// <summary>Nothing shows outside (left, top, right, bottom).</summary>
    public Vector4 Clip;
    public Color Tint;

    /// <summary>0 in colour, 1 grey.</summary>
    public float Grey;

    /// <summary>Named values for the few pictures that are drawn by a shader of their own; null for the others.</summary>
    public Material? Material;
}

/// <summary>A texture into which a stage is drawn, only in frames that show it.</summary>
public sealed class RenderView
{
    public Stage? Stage { get; set; }

    /// <summary>In pixels; set by the canvas when it draws the view.</summary>
    public int Width { get; set; }
    public int Height { get; set; }
}

/// <summary>A shader by name, with its values.</summary>
public sealed class Material(string shader)
{
    readonly Dictionary<string, Vector4> values = [];

    public string Shader { get; } = shader;

    /// <summary>Grows with each change of a value, so that others know when to read them again.</summary>
    public int Version { get; private set; }
    public IReadOnlyDictionary<string, Vector4> Values => values;

    public void Set(string name, float value) => Set(name, new Vector4(value, 0, 0, 0));

    public void Set(string name, Vector4 value)
    {
        if (values.TryGetValue(name, out var old) && old == value)
            return;
        values[name] = value;
        Version++;
    }
}
