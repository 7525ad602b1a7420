using System.Numerics;
using Quenvar.Engine;

namespace Quenvar.Lirra.Battles;

/// <summary>Keeps one fighter whole on the left of the picture, beside what the result has to say.</summary>
public sealed class BattleResultCamera(BattleFighter fighter) : ICameraPositionProvider
{
    const float Aside = 1.55f, Height = .95f, Distance = 5.6f;

    public TransformData GetTransformData() => new(new(fighter.X + Aside, Height, Distance), Quaternion.Identity);

    public static void Frame(Camera camera, float x)
    {
        camera.Position = new(x + Aside, Height, Distance);
        camera.Target = camera.Position - Vector3.UnitZ;
        camera.FieldOfView = 30;
    }
}
