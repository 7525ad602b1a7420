using Quenvar.Forge;

namespace Quenvar.Lirra.Figures;

/// <summary>The model of a figure on a stage, with the pose of a solved body and a changing face.</summary>
public sealed class FigureModel
{
    readonly ModelPart[] parts;
    readonly float[] expressions = new float[Forge.Face.Expressions.Length];

    public FigureModel(Figure figure)
    {
        Figure = figure;
        parts = [new(figure.Face.Neutral, Slot: GlowSlot.Face), new(figure.Body)];
        if (figure.Weapon is { } weapon)
            parts = [.. parts, new(weapon, TwoSided: true, GlowSlot.Weapon)];
        Model = new(ModelRole.Fighter, parts) { Bones = [.. Enumerable.Repeat(Matrix4x4.Identity, Body.BoneCount)] };
    }

    public Figure Figure { get; }
    public Model Model { get; }

    /// <summary>Emotes are played with empty hands.</summary>
    public bool ShowsWeapon { set => Model.Parts = new ArraySegment<ModelPart>(parts, 0, value ? parts.Length : 2); }

    public void Take(Body body) => body.Skin.CopyTo(Model.Bones, 0);

    /// <summary>The weights of the seven expressions, 0 to 100. Costs nothing while they stay.</summary>
    public void Express(ReadOnlySpan<float> weights)
    {
        if (weights.SequenceEqual(expressions))
            return;
        weights.CopyTo(expressions);
        parts[0] = parts[0] with { Mesh = Figure.Face.With(weights) };
    }
}
