using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Quenvar.Media;
using Raylib_cs;

namespace Quenvar.Lirra.Desktop;

/// <summary>A vertex attribute, in the order of the shader's "layout(location)".</summary>
readonly record struct VertexPart(int Count, bool IsByte = false, bool IsFraction = false);

/// <summary>A mesh on the graphics card.</summary>
sealed unsafe class GpuMesh : IGraphicsData
{
    [StructLayout(LayoutKind.Sequential)]
    struct Vertex
    {
        public Vector3 Position, Normal;
        public uint Color, Bones;
        public Vector4 Material, Weights;
        public Vector2 Coordinate;
    }

    static readonly VertexPart[] parts = [new(3), new(3), new(4, true, true), new(4, true), new(4), new(4), new(2)];

    /// <summary>As many as "model.vert" has.</summary>
    const int MaxBones = 32;

    readonly uint array, vertexBuffer, indexBuffer;
    readonly int indices;

    public GpuMesh(MeshData mesh)
    {
        var vertices = new Vertex[mesh.Positions.Length];
        var colors = MemoryMarshal.Cast<byte, uint>(mesh.Colors);
        var bones = MemoryMarshal.Cast<byte, uint>(mesh.Bones);
        for (var i = 0; i < vertices.Length; i++)
            vertices[i] = new()
            {
                Position = mesh.Positions[i],
                Normal = i < mesh.Normals.Length ? mesh.Normals[i] : Vector3.UnitY,
                Color = i < colors.Length ? colors[i] : uint.MaxValue,
                Material = i < mesh.Materials.Length ? mesh.Materials[i] : default,
                Coordinate = i < mesh.Coordinates.Length ? mesh.Coordinates[i] : Vector2.One,
                Bones = i < bones.Length ? bones[i] : 0,
                Weights = i < mesh.Weights.Length ? mesh.Weights[i] : Vector4.UnitX,
            };
        IsSkinned = bones.Length > 0;
        Boxes = Surround(vertices);
        indices = mesh.Triangles.Length;
        Bytes = vertices.Length * sizeof(Vertex) + indices * 2L;

        array = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(array);
        fixed (Vertex* first = vertices)
            vertexBuffer = Rlgl.LoadVertexBuffer(first, vertices.Length * sizeof(Vertex), false);
        Describe(parts, sizeof(Vertex));
        fixed (ushort* first = mesh.Triangles)
            indexBuffer = Rlgl.LoadVertexBufferElement(first, indices * sizeof(ushort), false);
        Rlgl.DisableVertexArray();
    }

    public bool IsSkinned { get; }

    /// <summary>For each bone the box around the vertices that follow it, in the bind pose.</summary>
    public IReadOnlyList<(int Bone, Vector3 Low, Vector3 High)> Boxes { get; }

    public long Bytes { get; }

    public void Draw()
    {
        Rlgl.EnableVertexArray(array);
        Rlgl.DrawVertexArrayElements(0, indices, null);
    }

    public void Dispose()
    {
        Rlgl.UnloadVertexArray(array);
        Rlgl.UnloadVertexBuffer(vertexBuffer);
        Rlgl.UnloadVertexBuffer(indexBuffer);
    }

    static (int, Vector3, Vector3)[] Surround(ReadOnlySpan<Vertex> vertices)
    {
        var boxes = new (Vector3 Low, Vector3 High)[MaxBones];
        Array.Fill(boxes, (new(float.MaxValue), new(float.MinValue)));
        foreach (ref readonly var vertex in vertices)
            for (var i = 0; i < 3; i++)
            {
                // Bones with a small weight hardly move the vertex, and would widen their boxes by far.
                if (vertex.Weights[i] < .3f)
                    continue;
                ref var box = ref boxes[vertex.Bones >> 8 * i & 0xFF];
                box = (Vector3.Min(box.Low, vertex.Position), Vector3.Max(box.High, vertex.Position));
            }
        return [.. boxes.Index().Where(box => box.Item.Low.X <= box.Item.High.X).Select(box => (box.Index, box.Item.Low, box.Item.High))];
    }

    internal static void Describe(ReadOnlySpan<VertexPart> parts, int size)
    {
        var offset = 0;
        for (var i = 0; i < parts.Length; i++)
        {
            var (count, isByte, isFraction) = parts[i];
            Rlgl.SetVertexAttribute((uint)i, count, isByte ? 0x1401 : 0x1406, isFraction, size, offset);
            Rlgl.EnableVertexAttribute((uint)i);
            offset += count * (isByte ? 1 : 4);
        }
    }
}

/// <summary>A vertex buffer for triangles that change in each frame.</summary>
sealed unsafe class VertexStream<T>(params VertexPart[] parts) : IDisposable where T : unmanaged
{
    uint array, buffer;
    int capacity;

    public void Fill(ReadOnlySpan<T> vertices)
    {
        if (vertices.Length > capacity)
        {
            Dispose();
            capacity = Math.Max(1024, vertices.Length * 2);
            array = Rlgl.LoadVertexArray();
            Rlgl.EnableVertexArray(array);
            buffer = Rlgl.LoadVertexBuffer(null, capacity * Unsafe.SizeOf<T>(), true);
            GpuMesh.Describe(parts, Unsafe.SizeOf<T>());
        }
        fixed (T* first = vertices)
            Rlgl.UpdateVertexBuffer(buffer, first, vertices.Length * Unsafe.SizeOf<T>(), 0);
    }

    public void Draw(int start, int count)
    {
        Rlgl.EnableVertexArray(array);
        Rlgl.DrawVertexArray(start, count);
    }

    public void Dispose()
    {
        if (array == 0)
            return;
        Rlgl.UnloadVertexArray(array);
        Rlgl.UnloadVertexBuffer(buffer);
    }
}
