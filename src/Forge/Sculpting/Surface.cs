using System.Numerics;

namespace Quenvar.Forge;

/// <summary>A surface that is being built: the data of each vertex, and three vertex indices for each triangle.</summary>
public sealed class Surface
{
    public Vector3[] Positions { get; set; } = [];
    public Vector3[] Normals { get; set; } = [];

    /// <summary>Red, green and blue as written in hex, 0..1.</summary>
    public Vector3[] Colors { get; set; } = [];

    /// <summary>How much ambient light reaches each vertex; 1 is all of it.</summary>
    public float[] Openness { get; set; } = [];

    /// <summary>The three strongest bones and their weights.</summary>
    public (byte A, byte B, byte C)[] Bones { get; set; } = [];
    public Vector3[] Weights { get; set; } = [];

    public int[] Triangles { get; set; } = [];

    public (Vector3 Low, Vector3 High) Bounds() =>
        Positions.Length == 0 ? default : (Positions.Aggregate(Vector3.Min), Positions.Aggregate(Vector3.Max));

    /// <summary>Removes the vertices that no triangle uses any more.</summary>
    public void Compact()
    {
        var numbers = new int[Positions.Length];
        foreach (var vertex in Triangles)
            numbers[vertex] = 1;
        var count = 0;
        var kept = new List<int>();
        for (var vertex = 0; vertex < numbers.Length; vertex++)
            if (numbers[vertex] != 0)
            {
                kept.Add(vertex);
                numbers[vertex] = count++;
            }
        Positions = Pick(Positions);
        Normals = Pick(Normals);
        Colors = Pick(Colors);
        Openness = Pick(Openness);
        Bones = Pick(Bones);
        Weights = Pick(Weights);
        Triangles = Array.ConvertAll(Triangles, vertex => numbers[vertex]);

        T[] Pick<T>(T[] values) => values.Length == 0 ? values : [.. kept.Select(vertex => values[vertex])];
    }
}
