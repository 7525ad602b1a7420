using Quenvar.Forge;
using Quenvar.Lirra.Figures;

namespace Quenvar.Lirra.Fighters;

/// <summary>A figure that moves by the clips of its weapon set.</summary>
public sealed class FighterModel
{
    public FighterModel(Figure figure, MotionBook motion, string set)
    {
        Animator = new(motion, set, figure.Skeleton);
        Figure = new(figure);
        Model.Bones = Animator.Body.Skin;
    }

    public FigureModel Figure { get; }
    public Model Model => Figure.Model;
    public FighterAnimator Animator { get; private set; }

    /// <summary>Takes over the animation of another model. Returns false if their skeletons differ.</summary>
    public bool Continue(FighterModel before)
    {
        if (before.Figure.Figure.Skeleton != Figure.Figure.Skeleton)
            return false;
        before.Animator.Wield(Animator.Weapon.Name);
        Animator = before.Animator;
        Model.Bones = Animator.Body.Skin;
        return true;
    }

    /// <summary>Places the fighter along the arena. One who looks to the left is mirrored, so that both show their chest.</summary>
    public void Place(float x, bool looksLeft) =>
        Model.Place = Matrix4x4.CreateScale(looksLeft ? -1 : 1, 1, 1) * Matrix4x4.CreateTranslation(x, 0, 0);
}
