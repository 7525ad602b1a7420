using System.Numerics;
using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>A fighter as it was built: skinned on the bones of its skeleton, standing in the skeleton's own pose.</summary>
public sealed record Figure(Skeleton Skeleton, MeshData Body, Face Face)
{
    /// <summary>Built in the space of the bones "weapon" and "shield"; drawn from both sides.</summary>
    public MeshData? Weapon { get; init; }

    public WeaponMounts Mounts { get; init; } = new();
}

/// <summary>Points on the weapon, in its own space, where trails, sparks and glows belong.</summary>
public sealed record WeaponMounts
{
    /// <summary>Where the blade or head begins and ends.</summary>
    public Vector3 Root { get; init; }
    public Vector3 Tip { get; init; }

    /// <summary>There is a shield, its boss in the middle of the bone "shield".</summary>
    public bool HasShield { get; init; }
}
