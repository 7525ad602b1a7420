namespace Quenvar.Lirra.BattleUI;

/// <summary>Keeps one fighter whole in the picture, with room above him for a raised weapon.</summary>
/// <param name="aside">Metres by which he stands left of the middle.</param>
public sealed class BattleResultCamera(BattleFighter fighter, float aside) : ICameraPositionProvider
{
    const float Height = 1.4f, Distance = 5.4f;

    public TransformData GetTransformData() => new(new(fighter.X + aside, Height, Distance), Quaternion.Identity);
}
