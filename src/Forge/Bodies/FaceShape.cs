using System.Numerics;

namespace Quenvar.Forge;

/// <summary>The offsets of one expression at full strength.</summary>
public sealed record FaceShape(ushort[] Vertices, Vector3[] Offsets);
