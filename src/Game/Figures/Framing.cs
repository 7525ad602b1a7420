namespace Quenvar.Lirra.Figures;

/// <summary>Moves, zooms and rolls a camera until two points of a figure are where a picture wants them.</summary>
static class Framing
{
    const float MaxRoll = 16;
    const int Rounds = 8;

    /// <param name="wanted">Places in the picture: pixels of any size, from its upper left corner.</param>
    public static void Fit(Camera camera, Vector2 size, (Vector3 A, Vector3 B) points, (Vector2 A, Vector2 B) wanted)
    {
        for (var i = 0; i < Rounds; i++)
        {
            var now = Shown(points.B) - Shown(points.A);
            var should = wanted.B - wanted.A;
            var half = MathF.Tan(camera.FieldOfView * MathF.PI / 360) * now.Length() / should.Length();
            camera.FieldOfView = Math.Clamp(MathF.Atan(half) * 360 / MathF.PI, 2, 100);
            var turn = (MathF.Atan2(now.Y, now.X) - MathF.Atan2(should.Y, should.X)) * 180 / MathF.PI;
            camera.Roll = Math.Clamp(camera.Roll + MathF.IEEERemainder(turn, 360), -MaxRoll, MaxRoll);

            var off = ((wanted.A + wanted.B) - (Shown(points.A) + Shown(points.B))) / 2;
            Matrix4x4.Invert(camera.View, out var view);
            var distance = Vector3.Dot((points.A + points.B) / 2 - camera.Position, camera.Forward);
            var unit = 2 * distance * MathF.Tan(camera.FieldOfView * MathF.PI / 360) / size.Y;
            var shift = Vector3.TransformNormal(new(-off.X * unit, off.Y * unit, 0), view);
            camera.Position += shift;
            camera.Target += shift;
        }

        Vector2 Shown(Vector3 point)
        {
            var at = camera.ToPicture(point, size.X / size.Y);
            return new(at.X * size.X, (1 - at.Y) * size.Y);
        }
    }
}
