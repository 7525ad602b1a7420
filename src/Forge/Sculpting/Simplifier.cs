using System.Numerics;
using System.Runtime.CompilerServices;

namespace Quenvar.Forge;

/// <summary>
/// Simplifies a surface by collapsing vertices into a neighbour, the least visible ones first.
/// No vertex is moved or created, so colours and weights stay correct. Like a <see cref="Mesher"/>, a simplifier keeps its buffers.
/// </summary>
sealed class Simplifier
{
    const float MinNormalDot = .55f;
    const float MinArea = .03f;

    readonly PriorityQueue<(int From, int To, int Version), float> queue = new();
    readonly List<int> ring = [], otherRing = [];
    Surface surface = new();
    float allowed, longest;

    /// <summary>
    /// The corners of triangles that lie on each vertex, as linked lists: the first and last corner of a vertex, and the one after each
    /// corner. -1 ends a list. A corner is an index of <see cref="Surface.Triangles"/>.
    /// </summary>
    int[] first = [], last = [], following = [];
    Quadric[] quadrics = [];
    bool[] onEdge = [];
    int[] versions = [];

    /// <summary>Simplifies a surface so that it moves by no more than about "error".</summary>
    public void Simplify(Surface surface, float error, float longestEdge)
    {
        this.surface = surface;
        allowed = error * error;
        longest = longestEdge * longestEdge;
        Prepare();
        Run();
    }

    void Prepare()
    {
        var count = surface.Positions.Length;
        Reset(ref first, count, -1);
        Reset(ref last, count);
        Reset(ref following, surface.Triangles.Length);
        Reset(ref quadrics, count);
        Reset(ref versions, count);
        Reset(ref onEdge, count);
        for (var corner = 0; corner < surface.Triangles.Length; corner += 3)
        {
            var (a, b, c) = Triangle(corner);
            var normal = Vector3.Normalize(Cross(a, b, c));
            if (float.IsNaN(normal.X))
                normal = default;
            var plane = Quadric.Plane(normal, -Vector3.Dot(normal, surface.Positions[a]));
            for (var own = corner; own < corner + 3; own++)
            {
                Append(surface.Triangles[own], own);
                quadrics[surface.Triangles[own]] += plane;
            }
        }
        for (var vertex = 0; vertex < count; vertex++)
        {
            var triangles = 0;
            for (var corner = first[vertex]; corner >= 0; corner = following[corner])
                triangles++;
            onEdge[vertex] = Neighbours(vertex, ring).Count != triangles;
        }
    }

    static void Reset<T>(ref T[] buffer, int length, T value = default!)
    {
        if (buffer.Length < length)
            buffer = new T[length];
        buffer.AsSpan(0, length).Fill(value);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Run()
    {
        for (var vertex = 0; vertex < surface.Positions.Length; vertex++)
            Enqueue(vertex);
        while (queue.TryDequeue(out var next, out _))
        {
            Neighbours(next.From, ring);
            if (versions[next.From] == next.Version && MayCollapse(next.From, next.To))
                Collapse(next.From, next.To);
            else
                Enqueue(next.From);
        }
        surface.Triangles = [.. surface.Triangles.Where(vertex => vertex >= 0)];
        surface.Compact();
    }

    /// <summary>Queues the cheapest possible collapse of a vertex. Each vertex is in the queue at most once.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Enqueue(int vertex)
    {
        var (best, least) = (-1, allowed);
        foreach (var neighbour in Neighbours(vertex, ring))
        {
            var cost = Cost(vertex, neighbour);
            if (cost < least && MayCollapse(vertex, neighbour))
                (best, least) = (neighbour, cost);
        }
        if (best >= 0)
            queue.Enqueue((vertex, best, versions[vertex]), least);
    }

    float Cost(int from, int to)
    {
        var turn = 1 - Vector3.Dot(surface.Normals[from], surface.Normals[to]);
        return (quadrics[from] + quadrics[to]).At(surface.Positions[to])
            + allowed * (6 * turn * turn + 22 * Vector3.DistanceSquared(surface.Colors[from], surface.Colors[to]));
    }

    /// <summary>Whether a vertex can collapse into another without visible damage. Expects its neighbours in <see cref="ring"/>.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    bool MayCollapse(int from, int to)
    {
        if (onEdge[from] && !onEdge[to])
            return false;
        var target = surface.Positions[to];
        var shared = 0;
        for (var corner = first[from]; corner >= 0; corner = following[corner])
        {
            var (a, b, c) = Triangle(corner);
            if (a == to || b == to || c == to)
            {
                shared++;
                continue;
            }
            var before = Cross(a, b, c);
            var (p, q, r) = (Moved(a), Moved(b), Moved(c));
            var after = Vector3.Cross(q - p, r - p);
            var edge = Math.Max(Vector3.DistanceSquared(p, q), Math.Max(Vector3.DistanceSquared(q, r), Vector3.DistanceSquared(r, p)));
            if (edge > longest || after.Length() < 2 * MinArea * edge
                || Vector3.Dot(before, after) < MinNormalDot * before.Length() * after.Length())
                return false;
        }
        // A border may only collapse along itself, and two separate sheets must not be joined.
        if (onEdge[from] && shared != 1)
            return false;
        foreach (var neighbour in Neighbours(to, otherRing))
            if (ring.Contains(neighbour))
                shared--;
        return shared == 0;

        Vector3 Moved(int vertex) => vertex == from ? target : surface.Positions[vertex];
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Collapse(int from, int to)
    {
        for (int corner = first[from], next; corner >= 0; corner = next)
        {
            next = following[corner];
            var start = corner - corner % 3;
            var triangle = surface.Triangles.AsSpan(start, 3);
            if (!triangle.Contains(to))
            {
                surface.Triangles[corner] = to;
                Append(to, corner);
                continue;
            }
            for (var other = start; other < start + 3; other++)
                if (other != corner)
                    Remove(surface.Triangles[other], other);
            triangle.Fill(-1);
        }
        first[from] = -1;
        quadrics[to] += quadrics[from];
        // The neighbours are evaluated again when they are dequeued: most of them cost more by then.
        versions[to]++;
        foreach (var vertex in Neighbours(to, otherRing))
            versions[vertex]++;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    List<int> Neighbours(int vertex, List<int> found)
    {
        found.Clear();
        for (var corner = first[vertex]; corner >= 0; corner = following[corner])
            foreach (var other in surface.Triangles.AsSpan(corner - corner % 3, 3))
                if (other != vertex && !found.Contains(other))
                    found.Add(other);
        return found;
    }

    void Append(int vertex, int corner)
    {
        following[corner] = -1;
        if (first[vertex] < 0)
            first[vertex] = corner;
        else
            following[last[vertex]] = corner;
        last[vertex] = corner;
    }

    void Remove(int vertex, int corner)
    {
        var previous = -1;
        for (var other = first[vertex]; other != corner; other = following[other])
            previous = other;
        if (previous < 0)
            first[vertex] = following[corner];
        else
            following[previous] = following[corner];
        if (last[vertex] == corner)
            last[vertex] = previous;
    }

    /// <summary>The vertices of the triangle that a corner belongs to.</summary>
    (int, int, int) Triangle(int corner)
    {
        var start = corner - corner % 3;
        return (surface.Triangles[start], surface.Triangles[start + 1], surface.Triangles[start + 2]);
    }

    Vector3 Cross(int a, int b, int c) =>
        Vector3.Cross(surface.Positions[b] - surface.Positions[a], surface.Positions[c] - surface.Positions[a]);

    /// <summary>The sum of squared distances to planes, as a function of a point.</summary>
    readonly record struct Quadric(Vector3 Squares, Vector3 Mixed, Vector3 Linear, float Constant)
    {
        public static Quadric Plane(Vector3 n, float d) => new(n * n, new(n.X * n.Y, n.Y * n.Z, n.Z * n.X), n * d, d * d);

        public static Quadric operator +(in Quadric a, in Quadric b) =>
            new(a.Squares + b.Squares, a.Mixed + b.Mixed, a.Linear + b.Linear, a.Constant + b.Constant);

        public float At(Vector3 p) =>
            Math.Max(0, Vector3.Dot(Squares, p * p)
                + 2 * (Vector3.Dot(Mixed, new(p.X * p.Y, p.Y * p.Z, p.Z * p.X)) + Vector3.Dot(Linear, p)) + Constant);
    }
}
