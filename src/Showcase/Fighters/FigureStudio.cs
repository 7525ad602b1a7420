namespace Quenvar.Lirra.Showcase;

/// <summary>Poses single figures on a plain floor, for several gallery entries.</summary>
sealed class FigureStudio
{
    readonly FighterStudio studio = FighterStudio.Instance;

    public Wardrobe Wardrobe => studio.Wardrobe;

    public static Stage Stage()
    {
        var stage = new Stage { Background = new(0x3E, 0x3A, 0x54) };
        stage.Models.Add(new(ModelRole.Floor, new ModelPart(LightGallery.Ground())));
        return stage;
    }

    /// <summary>The motion set that fits the figure's weapon.</summary>
    static string SetOf(Figure figure) =>
        figure.Mounts.HasShield ? "swordAndShield" : figure.Mounts.Tip.Y > 1.3f ? "greatWeapon" : "sword";

    public FigureModel Build(Look look, Vector3 place, float turn = -26)
    {
        var model = new FigureModel(studio.Figures.Build(look, studio.Quality));
        model.Model.Place = Matrix4x4.CreateRotationY(turn * MathF.PI / 180) * Matrix4x4.CreateTranslation(place);
        Pose(model, "guard", 0);
        return model;
    }

    public void Pose(FigureModel model, string pose, float time)
    {
        var body = new Body();
        new Poser(model.Figure.Skeleton).Solve(studio.Motion.Poses[pose], studio.Motion.Set(SetOf(model.Figure)), body, time);
        model.Take(body);
    }
}
