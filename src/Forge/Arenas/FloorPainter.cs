/*
 * Paints the floor and the ground tile pixel by pixel, with the rows spread over several threads.
 * Each row writes only its own pixels and the fields are never changed, so the rows need no lock.
 * For the floor, PaintStones computes the noise for eight neighbouring pixels at once, then goes
 * through them singly: Slab or Plank gives the distance to the nearest joint and a random number
 * for the stone, and Inlay the coverage of the pattern. The layers go on in order: stone, worn
 * edges, cracks, inlay, moss.
 */
using System.Numerics;
using System.Runtime.Intrinsics;
using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>Paints the floor of an arena, worn slabs or planks with an inlaid star, and the ground around it.</summary>
sealed class FloorPainter(ArenaLook arena, int size)
{
    /// <summary>The side length of the picture in metres.</summary>
    public const float Width = 12;

    const float SlabWidth = .62f, PlankWidth = .34f, PlankLength = 2.3f;
    /// <summary>
    /// Radius and half the line's width, in metres. The first ring must stay first: the star starts
    /// there and ends 1.4 m further out, at 2.02, on the second ring.
    /// </summary>
    static readonly (float Radius, float Half)[] inlaidRings = [(.62f, .022f), (2.02f, .030f), (2.16f, .012f), (4.72f, .045f)];
    static readonly Vector3 wornEdge = new(.09f, .08f, .07f);

    readonly Vector3 dark = Material.Hex(arena.Floor.Dark), light = Material.Hex(arena.Floor.Light);
    readonly Vector3 inlay = Material.Hex(arena.Floor.Inlay), moss = Material.Hex(arena.Moss);
    readonly bool hasPlanks = arena.Floor.Kind == FloorKind.Planks;

    public ImageData Paint()
    {
        var image = new ImageData(size, size);
        Parallel.For(0, size, Processors.Half, row =>
        {
            for (var x = 0; x < size; x += Points.Count)
                PaintStones(image, x, row);
        });
        return image;
    }

    /// <summary>Paints a tile of the ground around the floor.</summary>
    public ImageData PaintGround()
    {
        var color = Material.Hex(arena.OuterGround);
        var length = size / 4;
        var image = new ImageData(length, length);
        Parallel.For(0, length, Processors.Half, row =>
        {
            for (var x = 0; x < length; x++)
            {
                float u = (x + .5f) / length, v = (row + .5f) / length;
                // The weights add up to 1, so noise from 0 to 1 gives .6 to 1.35 times the colour
                // below.
                var noise = .6f * Noise.Repeating(u, v, 9, 9, 1) + .4f * Noise.Repeating(u, v, 33, 33, 2);
                image.Set(row * length + x, color * (.6f + .75f * noise));
            }
        });
        return image;
    }

    void PaintStones(ImageData image, int first, int row)
    {
        var scale = Width / size;
        // Centres of the pixels in metres, with the origin in the middle of the floor. At a size
        // of 2048 a pixel is about 5.9 mm wide, and the first centre lies at -5.997.
        var x = (Vector256.Create(0f, 1, 2, 3, 4, 5, 6, 7) + Vector256.Create(first + .5f)) * scale - Vector256.Create(Width / 2);
        var y = Vector256.Create((row + .5f) * scale - Width / 2);
        // Bends the joints slightly: noise of .65 moves them by 1 cm. The inlay uses the unshifted
        // place and stays exact.
        var shift = (Noise.Layered(new(x * 2.2f, y * 2.2f, Vector256<float>.One), 3) - Vector256.Create(.45f)) * .05f;
        Span<float> gaps = stackalloc float[Points.Count], stones = stackalloc float[Points.Count];
        for (var lane = 0; lane < Points.Count; lane++)
        {
            var (shiftedX, shiftedY) = (x[lane] + shift[lane], y[lane] + shift[lane]);
            (gaps[lane], stones[lane]) = hasPlanks ? Plank(shiftedX, shiftedY) : Slab(shiftedX, shiftedY);
        }
        // The stone's random number goes into the noise coordinates, so the pattern breaks off at
        // a joint instead of running on into the next stone.
        var h = Vector256.Create<float>(stones);
        // For planks the noise changes far faster across than along them, which draws it out into
        // grain along x.
        var coarse = Noise.Layered(new(x * (hasPlanks ? 1.2f : 3), y * (hasPlanks ? 14 : 3), h * 9));
        var fine = Noise.Layered(new(x * 11, y * 11, Vector256.Create(4f)), 4);
        var cracks = Noise.Layered(new(x * 1.4f + h * 3, y * 1.4f, Vector256.Create(8f)));
        var growth = Noise.Layered(new(x * .9f, y * .9f, Vector256.Create(11f)));
        for (var lane = 0; lane < Points.Count && first + lane < size; lane++)
        {
            var (n1, n2, gap, stone) = (coarse[lane], fine[lane], gaps[lane], stones[lane]);
            // 0 in the joint and 1 from 3 cm away. Halfway, at 1.5 cm, the stone keeps .3 + .7 *
            // .5 = .65 of its brightness.
            var open = Clamp(gap / .03f);
            var color = Vector3.Lerp(dark, light, Clamp(.75f * stone + 1.3f * (n1 - .48f))) * (.78f + .46f * n2) * (.3f + .7f * open)
                + wornEdge * MathF.Exp(-MathF.Pow((gap - .03f) / .012f, 2)) * (.4f + n2);
            // A narrow band around one noise value forms thin winding lines. Only stones with a
            // random number above .55 crack.
            if (stone > .55f && MathF.Abs(cracks[lane] - .47f) < .006f)
                color *= .55f;
            var at = new Vector2(x[lane], y[lane]);
            // The inlay is worn off where the coarse noise is .3 or less, and is at its strongest
            // from about .44.
            color = Vector3.Lerp(color, inlay * (.65f + .5f * n2), .85f * Inlay(at) * Clamp(7 * (n1 - .3f)));
            // Moss grows more easily outwards: in the middle the noise must exceed .62, at 5 m
            // only .445. The last factor makes it 1.25 times as dense in joints and .7 times on
            // open stone.
            var overgrown = Clamp(7 * (growth[lane] + .035f * at.Length() - .62f)) * (1.25f - .55f * open);
            image.Set(row * size + first + lane, Vector3.Lerp(color, moss * (.5f + .8f * n2), Math.Min(overgrown, .9f)));
        }
    }

    /// <summary>Returns the distance to the nearest joint in metres, and a random number for the slab. Slabs form rings.</summary>
    static (float Gap, float Stone) Slab(float x, float y)
    {
        // Example: (1, 0) lies in ring 1 of 10 slabs, .38 m into the ring and so .24 m from its
        // outer edge. Around is 6.09, so it is slab 6, .056 m past its side joint; the gap is
        // .056.
        var radius = MathF.Sqrt(x * x + y * y);
        var ring = (int)(radius / SlabWidth);
        // A ring is 3.9 m longer than the one inside it, so six more slabs keep them about as long
        // as wide. The innermost ring has 6 wedges.
        var count = Math.Max(6, 6 * ring + 4);
        // The turn and the half slab for odd rings keep the joints of neighbouring rings from
        // lining up.
        var around = (MathF.Atan2(y, x) + MathF.PI + .37f * ring) / MathF.Tau * count + ring % 2 * .5f;
        // The turn can push the value past the count; the remainder gives a slab cut by the seam
        // at the angle of pi the same number on both sides.
        var slab = (int)around % count;
        var across = radius - ring * SlabWidth;
        var along = (around - (int)around) * MathF.Tau * radius / count;
        return (Math.Min(Edge(across, SlabWidth), Edge(along, MathF.Tau * radius / count)), Noise.At(ring, slab, 5));
    }

    static (float Gap, float Stone) Plank(float x, float y)
    {
        // Floor and not a cast, which would round towards zero and merge the rows on both sides of
        // y = 0.
        var row = MathF.Floor(y / PlankWidth);
        // Each row is shifted by its own random part of a plank, so the ends do not line up.
        var along = x / PlankLength + Noise.At(row, 0, 6);
        var plank = MathF.Floor(along);
        var gap = Math.Min(Edge(y - row * PlankWidth, PlankWidth), Edge((along - plank) * PlankLength, PlankLength));
        return (gap, Noise.At(row, plank, 7));
    }

    /// <summary>
    /// For a place within the strip: at .5 in a slab .62 wide, the nearer edge is .12 away.
    /// </summary>
    static float Edge(float place, float width) => Math.Min(place, width - place);

    /// <summary>The coverage of the inlay: rings, and a star of eight points between the inner ones.</summary>
    static float Inlay(Vector2 at)
    {
        var radius = at.Length();
        var cover = 0f;
        foreach (var (ring, half) in inlaidRings)
            cover = Math.Max(cover, Line(radius - ring, half));
        var outwards = (radius - inlaidRings[0].Radius) / 1.4f;
        if (outwards is < 0 or > 1)
            return cover;
        // The angle in eighths of a turn, so whole numbers are the star's points. Aside is 0 on a
        // point's axis and 1 halfway to the next.
        var point = MathF.Atan2(at.Y, at.X) / MathF.Tau * 8;
        var aside = MathF.Abs(point - MathF.Round(point)) * 2;
        // The outline narrows from .8 at the inner ring to 0 at the tip. An aside of 1 is pi / 8,
        // about .39 radians, so .35 * radius turns it into roughly metres, as Line needs.
        return Math.Max(cover, Line((aside - .8f * (1 - outwards)) * .35f * radius, .018f));
    }

    /// <summary>
    /// Fades over 8 mm around the line's edge to avoid jagged steps: for a half width of .022 the
    /// coverage is 1 up to .018, .5 at .022 and 0 from .026.
    /// </summary>
    static float Line(float distance, float half) => Clamp((half + .004f - MathF.Abs(distance)) / .008f);

    static float Clamp(float value) => Math.Clamp(value, 0, 1);
}
