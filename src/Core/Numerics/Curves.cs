using System.Numerics;

namespace Quenvar.Numerics;

/// <summary>
/// A curve between two points that leaves and reaches them in the direction of their handlers.
/// Only the gallery shows it.
/// </summary>
public sealed record CubicBezierCurve(Vector3 FirstPoint, Vector3 SecondPoint, Vector3 FirstPointHandler, Vector3 SecondPointHandler)
{
    public Vector3 CalculateBezierPoint(float t)
    {
        var a = 1 - t;
        return a * a * a * FirstPoint + 3 * a * a * t * (FirstPoint + FirstPointHandler)
            + 3 * a * t * t * (SecondPoint + SecondPointHandler) + t * t * t * SecondPoint;
    }
}

/// <summary>A curve between two points that bends towards a third. Only the gallery shows it.</summary>
public sealed record QuadraticBezierCurve(Vector3 First, Vector3 Second, Vector3 Handle)
{
    public Vector3 CalculateBezierPoint(float t) =>
        Vector3.Lerp(Vector3.Lerp(First, Handle, t), Vector3.Lerp(Handle, Second, t), t);
}

/// <summary>The curve x²/divider, turned about the origin. Only the gallery shows it.</summary>
public sealed record Parabola(float Divider, float RotateDegree)
{
    public Vector3 GetPos(float x) =>
        Vector3.Transform(new(x, x * x / Divider, 0), Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(RotateDegree)));
}
