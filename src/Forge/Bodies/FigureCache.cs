/*
 * Stores finished figures so that a later build with the same look and quality can skip the
 * modelling. Load reads values in exactly the order Save writes them, so a change to one needs the
 * same change in the other. The skeleton is not written; the caller of Load supplies it.
 */
using System.Numerics;
using System.Security.Cryptography;
using Quenvar.Json;

namespace Quenvar.Forge;

/// <summary>A disk cache for finished figures, by their look.</summary>
sealed class FigureCache(string folder, string version)
{
    readonly WorkCache files = new(folder, version, 200);

    /// <summary>A hash of all files in the folder and of the code that reads them.</summary>
    public static string VersionOf(string lookFolder)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(typeof(FigureCache).Module.ModuleVersionId.ToByteArray());
        // Enumeration order is not guaranteed, so sorting keeps the hash equal for unchanged
        // files.
        foreach (var file in Directory.EnumerateFiles(lookFolder).Order(StringComparer.Ordinal))
            hash.AppendData(File.ReadAllBytes(file));
        return Convert.ToHexString(hash.GetHashAndReset());
    }

    public Figure? Load(Look look, Quality quality, Skeleton skeleton) => files.Load(KeyOf(look, quality), reader =>
    {
        var body = reader.ReadMesh();
        var face = new Face(reader.ReadMesh(), [.. Face.Expressions.Select(_ => reader.ReadArray<Vector3>())]);
        // Save tests the figure's weapon instead; both agree because FigureBuilder sets one
        // exactly when the look has one.
        if (look.Weapon == null)
            return new Figure(skeleton, body, face);
        var points = reader.ReadArray<Vector3>();
        var mounts = new WeaponMounts { Root = points[0], Tip = points[1], HasShield = reader.ReadBoolean() };
        // The mesh comes last, after the shield flag.
        return new(skeleton, body, face) { Weapon = reader.ReadMesh(), Mounts = mounts };
    });

    public void Save(Look look, Quality quality, Figure figure) => files.Save(KeyOf(look, quality), writer =>
    {
        writer.WriteMesh(figure.Body);
        writer.WriteMesh(figure.Face.Neutral);
        foreach (var offsets in figure.Face.Offsets)
            writer.WriteArray(offsets);
        if (figure.Weapon is not { } weapon)
            return;
        writer.WriteArray<Vector3>([figure.Mounts.Root, figure.Mounts.Tip]);
        writer.Write(figure.Mounts.HasShield);
        writer.WriteMesh(weapon);
    });

    /// <summary>
    /// Looks that differ only in ArmorMaterial share an entry, as the JSON omits it.
    /// </summary>
    static string KeyOf(Look look, Quality quality) => $"{quality}{JsonText.Write(look)}";
}
