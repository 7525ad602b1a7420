using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Quenvar.Forge;

/// <summary>
/// Turns a sculpture into triangles with surface nets: one vertex in each grid cell that the surface crosses, which is then moved
/// onto the surface. Normals come from the sculpture, so a coarse mesh still shades smoothly. A mesher keeps its buffers for the next
/// sculpture, because a fighter has some hundred, and new buffers would keep the garbage collector busy.
/// </summary>
sealed class Mesher
{
    const int Block = 8;

    readonly List<Vector3> vertices = [];
    readonly List<int> triangles = [];
    float[] distances = [];
    int[] vertexOfCell = [];

    public Surface Build(Sculpture sculpture, float cell)
    {
        var surface = new Grid(this, sculpture, cell).Connect();
        for (var start = 0; start < surface.Positions.Length; start += Points.Count)
        {
            var p = Points.Load(surface.Positions, start);
            var most = Vector256.Create(.6f * cell);
            var distance = Vector256.Min(Vector256.Max(sculpture.Distance(p), -most), most);
            p -= sculpture.Gradient(p, .45f * cell) * distance;
            p.Store(surface.Positions, start);
            sculpture.Gradient(p, .6f * cell).Store(surface.Normals, start);
        }
        return surface;
    }

    /// <summary>Replaces a buffer that is too short, and returns it.</summary>
    static T[] Enlarge<T>(ref T[] buffer, int length) => buffer.Length >= length ? buffer : buffer = new T[length];

    sealed class Grid
    {
        readonly Mesher mesher;
        readonly Sculpture sculpture;
        readonly float cell;
        readonly int width, height, depth;

        /// <summary>The distances at the nodes of one layer of blocks, and of the layer of nodes before it.</summary>
        readonly float[] distances;

        /// <summary>The node of the first distance.</summary>
        int start;

        public Grid(Mesher mesher, Sculpture sculpture, float cell)
        {
            this.mesher = mesher;
            this.sculpture = sculpture;
            this.cell = cell;
            var size = (sculpture.High - sculpture.Low) / cell;
            (width, height, depth) = (Blocks(size.X), Blocks(size.Y), Blocks(size.Z));
            distances = Enlarge(ref mesher.distances, width * height * (Block + 1));

            static int Blocks(float cells) => ((int)cells / Block + 1) * Block;
        }

        /// <summary>
        /// Goes on to the layer of blocks that begins at z. Measures distances only near the surface: a block far from it gets the
        /// distance of its middle everywhere.
        /// </summary>
        void Sample(int z)
        {
            var layer = width * height;
            distances.AsSpan(Block * layer, layer).CopyTo(distances);
            start = (z - 1) * layer;
            var far = 15.2f * cell + .03f;
            var middles = new Vector3[width / Block];
            for (var y = 0; y < height; y += Block)
            {
                for (var x = 0; x < middles.Length; x++)
                    middles[x] = sculpture.Low + new Vector3(x * Block + 3.5f, y + 3.5f, z + 3.5f) * cell;
                for (var first = 0; first < middles.Length; first += Points.Count)
                {
                    var middle = sculpture.Distance(Points.Load(middles, first));
                    for (var lane = 0; lane < Points.Count && first + lane < middles.Length; lane++)
                        SampleBlock((first + lane) * Block, y, z, Math.Abs(middle[lane]) > far ? middle[lane] : null);
                }
            }
        }

        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        void SampleBlock(int x, int y, int z, float? same)
        {
            var steps = Vector256.Create(0f, 1, 2, 3, 4, 5, 6, 7) * cell;
            var corner = sculpture.Low + new Vector3(x, y, z) * cell;
            for (var row = 0; row < Block * Block; row++)
            {
                var (up, deep) = (row % Block, row / Block);
                var p = (Points)(corner + new Vector3(0, up, deep) * cell);
                var values = same is { } far ? Vector256.Create(far) : sculpture.Distance(p with { X = p.X + steps });
                values.CopyTo(distances, ((z + deep) * height + y + up) * width + x - start);
            }
        }

        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        public Surface Connect()
        {
            int right = 1, up = width, deep = width * height;
            var (vertices, triangles) = (mesher.vertices, mesher.triangles);
            vertices.Clear();
            triangles.Clear();
            // Only the vertices of two layers are needed at a time.
            var layers = 2 * deep;
            var vertexOfCell = Enlarge(ref mesher.vertexOfCell, layers);
            Sample(0);
            for (var z = 0; z < depth - 1; z++)
            {
                // A cell ends at nodes of the next layer.
                if ((z + 1) % Block == 0)
                    Sample(z + 1);
                for (var y = 0; y < height - 1; y++)
                    for (var x = 0; x < width - 1; x++)
                    {
                        var node = (z * height + y) * width + x;
                        if (!Crosses(node))
                            continue;
                        vertexOfCell[node % layers] = vertices.Count;
                        vertices.Add(sculpture.Low + (new Vector3(x, y, z) + MiddleOfCrossings(node)) * cell);
                        if (y > 0 && z > 0)
                            Join(node, right, up, deep);
                        if (z > 0 && x > 0)
                            Join(node, up, deep, right);
                        if (x > 0 && y > 0)
                            Join(node, deep, right, up);
                    }
            }
            return new Surface { Positions = [.. vertices], Normals = new Vector3[vertices.Count], Triangles = [.. triangles] };

            // Joins the vertices of the four cells around a grid edge that the surface crosses.
            void Join(int node, int edge, int a, int b)
            {
                if (DistanceAt(node) < 0 == DistanceAt(node + edge) < 0)
                    return;
                var (p, q, r, s) = (VertexOf(node - a - b), VertexOf(node - b), VertexOf(node), VertexOf(node - a));
                if (DistanceAt(node) >= 0)
                    (q, s) = (s, q);
                var isCutFromP = Vector3.DistanceSquared(vertices[p], vertices[r]) < Vector3.DistanceSquared(vertices[q], vertices[s]);
                ReadOnlySpan<int> pair = isCutFromP ? [p, q, r, p, r, s] : [p, q, s, q, r, s];
                triangles.AddRange(pair);
            }

            int VertexOf(int node) => vertexOfCell[node % layers];
        }

        float DistanceAt(int node) => distances[node - start];

        bool Crosses(int node)
        {
            var inside = DistanceAt(node) < 0;
            for (var corner = 1; corner < 8; corner++)
                if (DistanceAt(node + Offset(corner)) < 0 != inside)
                    return true;
            return false;
        }

        /// <summary>The mean of the points where the surface crosses the cell's edges, relative to its corner, in cells.</summary>
        Vector3 MiddleOfCrossings(int node)
        {
            var sum = Vector3.Zero;
            var count = 0;
            for (var corner = 0; corner < 8; corner++)
                for (var axis = 1; axis < 8; axis *= 2)
                {
                    if ((corner & axis) != 0)
                        continue;
                    float a = DistanceAt(node + Offset(corner)), b = DistanceAt(node + Offset(corner | axis));
                    if (a < 0 == b < 0)
                        continue;
                    sum += Corner(corner) + Corner(axis) * (a / (a - b));
                    count++;
                }
            return sum / count;
        }

        int Offset(int corner) => (corner & 1) + (corner >> 1 & 1) * width + (corner >> 2) * width * height;

        static Vector3 Corner(int corner) => new(corner & 1, corner >> 1 & 1, corner >> 2);
    }
}
