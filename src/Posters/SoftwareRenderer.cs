/*
 * Rasterises skinned triangle meshes into a bitmap on the CPU. Render bends each part by its
 * model's bones with Skin and passes it to Draw twice, for the surface and for the ink line. Draw
 * projects the vertices, tests each covered pixel against the shared depth buffer, and lets Shade
 * and Plot turn light into bytes. Neither depth nor image is cleared, so an instance serves for
 * one Render; the caller owns the bitmap it returns.
 */
using SkiaSharp;

namespace Quenvar.Lirra.Posters;

/// <summary>
/// Renders the skinned models of a stage without a graphics card, for a server that has no screen. The lighting follows
/// "surface.glsl", without shadows and fog.
/// </summary>
sealed class SoftwareRenderer(Stage stage, int width, int height)
{
    /// <summary>
    /// Holds inverse distances: larger is nearer, and the initial 0 means infinitely far, so no
    /// clearing is needed.
    /// </summary>
    readonly float[] depth = new float[width * height];

    /// <summary>Not in managed memory, because it takes several megabytes.</summary>
    readonly SKBitmap image = new(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
    readonly StageLight light = stage.Light;
    readonly Vector3 keyDirection = Vector3.Normalize(stage.Light.KeyDir), rimDirection = Vector3.Normalize(stage.Light.RimDir);

    /// <summary>The edges are not smoothed: render at twice the size and scale down.</summary>
    public SKBitmap Render()
    {
        foreach (var model in stage.Models)
            foreach (var part in model.Parts)
            {
                var (positions, normals) = Skin(part.Mesh, model);
                // The surface hides the ink, whose back faces lie behind it, except where the
                // inflated copy sticks out around the silhouette.
                Draw(part.Mesh, positions, normals, isInk: false);
                // The ink line is the back of a slightly inflated copy.
                Draw(part.Mesh, [.. positions.Select((position, i) => position + normals[i] * .004f)], normals, isInk: true);
            }
        return image;
    }

    static (Vector3[] Positions, Vector3[] Normals) Skin(MeshData mesh, Model model)
    {
        var (positions, normals) = (new Vector3[mesh.Positions.Length], new Vector3[mesh.Positions.Length]);
        for (var i = 0; i < positions.Length; i++)
        {
            // The sum starts from a zero matrix, not from identity, so the three weights of a
            // vertex should add up to 1.
            var skin = default(Matrix4x4);
            for (var bone = 0; bone < 3; bone++)
                skin += model.Bones[mesh.Bones[4 * i + bone]] * mesh.Weights[i][bone];
            positions[i] = Vector3.Transform(mesh.Positions[i], skin);
            normals[i] = Vector3.Normalize(Vector3.TransformNormal(mesh.Normals[i], skin));
        }
        return (positions, normals);
    }

    void Draw(MeshData mesh, Vector3[] positions, Vector3[] normals, bool isInk)
    {
        var camera = stage.Camera.View * stage.Camera.Projection((float)width / height);
        var pixels = image.GetPixelSpan();
        // x and y in pixels; z is the inverse distance, which is linear on the screen.
        Vector3[] projected = [.. positions.Select(position => Vector4.Transform(position, camera))
            .Select(clip => new Vector3((clip.X / clip.W + 1) * width / 2, (1 - clip.Y / clip.W) * height / 2, 1 / clip.W))];
        for (var first = 0; first < mesh.Triangles.Length; first += 3)
        {
            var (a, b, c) = (mesh.Triangles[first], mesh.Triangles[first + 1], mesh.Triangles[first + 2]);
            var (pa, pb, pc) = (projected[a], projected[b], projected[c]);
            // Twice the signed area. As y points down, (0,0), (10,0), (0,10) runs clockwise on the
            // screen, gives +100 and counts as a back.
            var area = Edge(pa, pb, pc.X, pc.Y);
            var isBack = area > 0;
            // An area of zero would be a divisor below. The surface is drawn from both sides, the
            // ink only from its back.
            if (area == 0 || isInk && !isBack)
                continue;
            var (low, high) = (Vector3.Min(pa, Vector3.Min(pb, pc)), Vector3.Max(pa, Vector3.Max(pb, pc)));
            // The bounds are clamped to the picture, which keeps the indices into depth and pixels
            // in range.
            for (var y = Math.Max(0, (int)low.Y); y <= Math.Min(height - 1, (int)high.Y); y++)
                for (var x = Math.Max(0, (int)low.X); x <= Math.Min(width - 1, (int)high.X); x++)
                {
                    // Weights of a and b at the pixel's centre. Dividing by the signed area makes
                    // them positive inside for either winding. In the triangle above, pixel (2,3)
                    // gets u .4, v .25 and w .35.
                    var (u, v) = (Edge(pb, pc, x + .5f, y + .5f) / area, Edge(pc, pa, x + .5f, y + .5f) / area);
                    var w = 1 - u - v;
                    var nearness = u * pa.Z + v * pb.Z + w * pc.Z;
                    // Pixels on an edge count as inside; where two triangles share one at equal
                    // depth, the first drawn stays.
                    if (u < 0 || v < 0 || w < 0 || nearness <= depth[y * width + x])
                        continue;
                    depth[y * width + x] = nearness;
                    var color = u * ColorOf(mesh, a) + v * ColorOf(mesh, b) + w * ColorOf(mesh, c);
                    var pixel = pixels.Slice(4 * (y * width + x), 4);
                    // Squaring the colour makes it roughly linear for the lighting, and Plot takes
                    // the root again. The direction to the eye and the openness are those of
                    // corner a for the whole triangle.
                    Plot(pixel, isInk ? .1f * color * color + new Vector3(.010f, .006f, .016f) : Shade(color * color,
                        u * mesh.Materials[a] + v * mesh.Materials[b] + w * mesh.Materials[c],
                        Vector3.Normalize(u * normals[a] + v * normals[b] + w * normals[c]) * (isBack ? -1 : 1),
                        Vector3.Normalize(stage.Camera.Position - positions[a]), mesh.Coordinates[a].X));
                }
        }
    }

    static float Edge(Vector3 from, Vector3 to, float x, float y) => (to.X - from.X) * (y - from.Y) - (to.Y - from.Y) * (x - from.X);

    static Vector3 ColorOf(MeshData mesh, int vertex) =>
        new Vector3(mesh.Colors[4 * vertex], mesh.Colors[4 * vertex + 1], mesh.Colors[4 * vertex + 2]) / 255;

    Vector3 Shade(Vector3 albedo, Vector4 material, Vector3 normal, Vector3 toEye, float openness)
    {
        var (metal, gloss, glow) = (material.X, material.Y, material.Z);
        var toKey = Vector3.Dot(normal, keyDirection);
        // Two soft steps make bands of light instead of a smooth falloff: a value of .3 gives .6,
        // and from .64 on it is 1.
        var steps = .6f * Step(-.04f, .2f, toKey) + .4f * Step(.36f, .64f, toKey);
        // Normals that point up take the sky's light, those that point down the ground's.
        var color = albedo * (Vector3.Lerp(light.Ground, light.Sky, normal.Y * .5f + .5f) + light.Key * steps);

        var reflected = Vector3.Reflect(-toEye, normal);
        var surroundings = Vector3.Lerp(.7f * light.Ground, 1.5f * light.Sky, Step(-.25f, .35f, reflected.Y))
            + .55f * light.Key * Step(.55f, .8f, Vector3.Dot(reflected, keyDirection));
        // Metal keeps 40% of the diffuse light and adds the reflected surroundings, tinted by its
        // own colour.
        color = Vector3.Lerp(color, .4f * color + 1.08f * albedo * surroundings, metal);

        // More gloss gives a smaller highlight, with exponents from 10 to 80, and also a stronger
        // one: at gloss 0 there is none.
        var highlight = MathF.Pow(Math.Max(Vector3.Dot(normal, Vector3.Normalize(toEye + keyDirection)), 0), float.Lerp(10, 80, gloss));
        color += light.Key * Step(.2f, .65f, highlight) * gloss * Vector3.Lerp(new(.1f), 1.2f * albedo + new Vector3(.08f), metal);

        // The rim needs both a surface seen at a grazing angle and a normal that is not turned far
        // from the rim light. Openness below .5 suppresses it.
        var rim = Step(.46f, .8f, 1 - Math.Max(Vector3.Dot(normal, toEye), 0)) * Step(-.3f, .45f, Vector3.Dot(normal, rimDirection));
        return color + light.Rim * rim * Step(.5f, .92f, openness) * (.75f * albedo + new Vector3(.22f)) + 2.6f * albedo * glow;
    }

    /// <summary>Applies the tone curve of "light.glsl".</summary>
    void Plot(Span<byte> pixel, Vector3 linear)
    {
        // Maps any brightness from 0 up into the range from 0 to 1, so that strong light does not
        // clip.
        var color = Vector3.One - Vector3.Exp(-light.Exposure * linear);
        // The weights add up to 1, so greys keep their value. A saturation above 1 can leave the
        // range, hence the clamp before the root.
        color = Vector3.Lerp(new(Vector3.Dot(color, new(.3f, .55f, .15f))), color, light.Saturation);
        color = Vector3.SquareRoot(Vector3.Clamp(color, Vector3.Zero, Vector3.One));
        // Half of an S-curve for contrast: .25 becomes the mean of .25 and .156, about .2, and .5
        // stays.
        color = 255 * Vector3.Lerp(color, color * color * (new Vector3(3) - 2 * color), .5f);
        (pixel[0], pixel[1], pixel[2], pixel[3]) = ((byte)color.X, (byte)color.Y, (byte)color.Z, 255);
    }

    /// <summary>
    /// Eases from 0 to 1 between the two bounds, which must differ because their distance is a
    /// divisor.
    /// </summary>
    static float Step(float from, float to, float value)
    {
        var t = Math.Clamp((value - from) / (to - from), 0, 1);
        return t * t * (3 - 2 * t);
    }
}
