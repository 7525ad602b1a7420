using System.Numerics;
using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>The meshes of a fighter, skinned to the bones of its skeleton, in the skeleton's bind pose.</summary>
public sealed record Figure(Skeleton Skeleton, MeshData Body, Face Face)
{
    /// <summary>Built in the space of the bones "weapon" and "shield"; drawn from both sides.</summary>
    public MeshData? Weapon { get; init; }

    public WeaponMounts Mounts { get; init; } = new();
}

/// <summary>Points on the weapon, in its own space, to which trails, sparks and glows are attached.</summary>
public sealed record WeaponMounts
{
    /// <summary>The lower end of the blade or head; <see cref="Tip"/> is the upper one.</summary>
    public Vector3 Root { get; init; }
    public Vector3 Tip { get; init; }

    /// <summary>True if there is a shield; its centre is at the bone "shield".</summary>
    public bool HasShield { get; init; }
}
