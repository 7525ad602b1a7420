/*
 * Measures solids for eight points at a time: Distance gives one signed distance per lane, and
 * Bounds gives a box for sizing the work. A typical Distance moves the points so that the centre
 * is the origin, turns them with IntoFrame, divides by the stretch and measures a plain shape. The
 * stretched solids then scale the result back, which makes it an estimate where the stretch is
 * uneven. The records are immutable, so a moved or flipped plane is a new value.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Quenvar.Forge;

/// <summary>A simple solid, given by the distance from its surface; negative inside.</summary>
public abstract record Volume
{
    /// <summary>The rotation of the axes along which the solid is stretched or measured.</summary>
    public Matrix4x4? Turn { get; init; }

    /// <summary>A box around the solid.</summary>
    public abstract (Vector3 Low, Vector3 High) Bounds { get; }

    public abstract Vector256<float> Distance(in Points p);

    /// <summary>The matrix for rotations in degrees, about z first, then x, then y.</summary>
    public static Matrix4x4 Turned(Vector3 degrees)
    {
        var angles = degrees * (MathF.PI / 180);
        // System.Numerics multiplies row vectors from the left, so the leftmost factor acts first.
        return Matrix4x4.CreateRotationZ(angles.Z) * Matrix4x4.CreateRotationX(angles.X) * Matrix4x4.CreateRotationY(angles.Y);
    }

    /// <summary>
    /// Takes the dot product with each row, which multiplies by the transpose. For a pure rotation
    /// that is the inverse, so points go into the solid's own axes; a matrix with scale would break
    /// this.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    protected Points IntoFrame(in Points v) => Turn is not { } m ? v : new(
        v.X * m.M11 + v.Y * m.M12 + v.Z * m.M13,
        v.X * m.M21 + v.Y * m.M22 + v.Z * m.M23,
        v.X * m.M31 + v.Y * m.M32 + v.Z * m.M33);

    protected static (Vector3, Vector3) Cube(Vector3 centre, float size) => (centre - new Vector3(size), centre + new Vector3(size));

    protected static float Smallest(Vector3 v) => Math.Min(v.X, Math.Min(v.Y, v.Z));
    protected static float Largest(Vector3 v) => Math.Max(v.X, Math.Max(v.Y, v.Z));
}

/// <summary>A line with a radius at each end, stretched along the axes. A ball is one without length.</summary>
public sealed record Cone(Vector3 A, Vector3 B, float RadiusA, float RadiusB, Vector3 Stretch) : Volume
{
    readonly Vector3 line = B - A;
    /// <summary>
    /// Zero for a ball, where the division would give infinity; the nearest point of the line then
    /// stays at A.
    /// </summary>
    readonly float perLength = A == B ? 0 : 1 / (B - A).LengthSquared();

    public static Cone Ball(Vector3 centre, Vector3 radii) => new(centre, centre, 1, 1, radii);

    public override (Vector3, Vector3) Bounds
    {
        get
        {
            // The largest radius times the largest stretch covers the solid whichever way it is
            // turned.
            var size = new Vector3(Math.Max(RadiusA, RadiusB) * Largest(Stretch));
            return (Vector3.Min(A, B) - size, Vector3.Max(A, B) + size);
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public override Vector256<float> Distance(in Points p)
    {
        var v = p - A;
        var along = Vector256.Min(Vector256.Max(v.Dot(line) * perLength, Vector256<float>.Zero), Vector256<float>.One);
        v = IntoFrame(v - (Points)line * along) * (Vector3.One / Stretch);
        var radius = Vector256.Create(RadiusA) + along * (RadiusB - RadiusA);
        var k0 = v.Length;
        var k1 = (v * (Vector3.One / Stretch)).Length;
        var onAxis = Vector256.LessThan(k1, Vector256.Create(1e-6f));
        // The stretched distance is divided by its own slope, k1 / k0. With radii 2, 1, 1 and a
        // point 3 along x, k0 is 1.5 and k1 is .75, so the result is (1.5 - 1) * 1.5 / .75 = 1. At
        // the centre this would be 0 / 0, so the smallest half width is used there.
        return Vector256.ConditionalSelect(onAxis, -radius * Smallest(Stretch), (k0 - radius) * k0 / k1);
    }
}

/// <summary>A box with rounded edges.</summary>
public sealed record RoundBox(Vector3 Centre, Vector3 Half, float Corner) : Volume
{
    /// <summary>
    /// The half diagonal reaches the sharp corners, so the cube holds under any turn.
    /// </summary>
    public override (Vector3, Vector3) Bounds => Cube(Centre, Half.Length());

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public override Vector256<float> Distance(in Points p)
    {
        var v = IntoFrame(p - Centre);
        var inner = Half - new Vector3(Corner);
        var x = Vector256.Abs(v.X) - Vector256.Create(inner.X);
        var y = Vector256.Abs(v.Y) - Vector256.Create(inner.Y);
        var z = Vector256.Abs(v.Z) - Vector256.Create(inner.Z);
        var zero = Vector256<float>.Zero;
        var outside = new Points(Vector256.Max(x, zero), Vector256.Max(y, zero), Vector256.Max(z, zero)).Length;
        // Only one of the first two terms is nonzero: the first outside the inner box, the second
        // inside it. With Half 1 and Corner .2, a point at x = 2 gives 1.2 - .2 = 1 and the centre
        // gives -.8 - .2 = -1.
        return outside + Vector256.Min(Vector256.Max(x, Vector256.Max(y, z)), zero) - Vector256.Create(Corner);
    }
}

/// <summary>A ring about an axis.</summary>
public sealed record Ring(Vector3 Centre, Vector3 Axis, float Radius, float Thickness, Vector3 Stretch) : Volume
{
    public override (Vector3, Vector3) Bounds => Cube(Centre, (Radius + Thickness) * Largest(Stretch));

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public override Vector256<float> Distance(in Points p)
    {
        var v = IntoFrame(p - Centre) * (Vector3.One / Stretch);
        var height = v.Dot(Axis);
        // Rounding can make the difference slightly negative near the axis; without the clamp the
        // root would be NaN. Axis must have length 1.
        var fromRing = Vector256.Sqrt(Vector256.Max(v.LengthSquared - height * height, Vector256<float>.Zero)) - Vector256.Create(Radius);
        // Scaling by the smallest stretch never overstates how far the surface is.
        return (Vector256.Sqrt(fromRing * fromRing + height * height) - Vector256.Create(Thickness)) * Smallest(Stretch);
    }
}

/// <summary>The space behind a plane.</summary>
public sealed record HalfSpace(Vector3 Point, Vector3 Normal) : Volume
{
    /// <summary>
    /// A half space has no finite box, so this says nothing of its extent.
    /// </summary>
    public override (Vector3, Vector3) Bounds => (Point, Point);
    public override Vector256<float> Distance(in Points p) => (p - Point).Dot(Normal);

    /// <summary>The same plane, moved along its normal.</summary>
    public HalfSpace Moved(float distance) => this with { Point = Point + Normal * distance };
    public HalfSpace Flipped() => this with { Normal = -Normal };
}

/// <summary>The mirror image of a volume on the other side of the fighter.</summary>
public sealed record Mirrored(Volume Original) : Volume
{
    public override (Vector3, Vector3) Bounds
    {
        get
        {
            var (low, high) = Original.Bounds;
            // Negating z swaps the ends: 1..3 becomes -3..-1.
            return (low with { Z = -high.Z }, high with { Z = -low.Z });
        }
    }

    public override Vector256<float> Distance(in Points p) => Original.Distance(p with { Z = -p.Z });
}
