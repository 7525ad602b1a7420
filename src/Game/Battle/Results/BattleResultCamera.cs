namespace Quenvar.Lirra.BattleUI;

/// <summary>Shows one fighter from head to toe, as high as the picture allows.</summary>
/// <param name="aside">Metres by which he stands left of the middle.</param>
public sealed class BattleResultCamera(BattleFighter fighter, float aside) : ICameraPositionProvider
{
    const float Height = 1.12f, Distance = 4.2f;

    public TransformData GetTransformData() => new(new(fighter.X + aside, Height, Distance), Quaternion.Identity);
}
