using System.Numerics;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;
using Quenvar.Json;
using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>Finished figures on disk, by their look. A figure whose records or whose maker changed is built anew.</summary>
sealed class FigureCache(string folder, string version)
{
    const int MostFiles = 200;

    /// <summary>Changes with every record of the look and with the code that reads them.</summary>
    public static string VersionOf(string lookFolder)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(typeof(FigureCache).Module.ModuleVersionId.ToByteArray());
        foreach (var file in Directory.EnumerateFiles(lookFolder).Order(StringComparer.Ordinal))
            hash.AppendData(File.ReadAllBytes(file));
        return Convert.ToHexString(hash.GetHashAndReset());
    }

    public Figure? Load(Look look, Quality quality, Skeleton skeleton)
    {
        var file = PathOf(look, quality);
        if (!File.Exists(file))
            return null;
        try
        {
            using var reader = new BinaryReader(new MemoryStream(File.ReadAllBytes(file)));
            var body = ReadMesh(reader);
            var face = new Face(ReadMesh(reader), [.. Face.Expressions.Select(_ => Read<Vector3>(reader))]);
            if (look.Weapon == null)
                return new(skeleton, body, face);
            var points = Read<Vector3>(reader);
            var mounts = new WeaponMounts { Root = points[0], Tip = points[1], HasShield = reader.ReadBoolean() };
            return new(skeleton, body, face) { Weapon = ReadMesh(reader), Mounts = mounts };
        }
        catch (Exception error) when (error is IOException or IndexOutOfRangeException or OverflowException)
        {
            // A damaged file costs a build, nothing else.
            return null;
        }
    }

    public void Save(Look look, Quality quality, Figure figure)
    {
        var file = new MemoryStream();
        using var writer = new BinaryWriter(file);
        WriteMesh(writer, figure.Body);
        WriteMesh(writer, figure.Face.Neutral);
        foreach (var offsets in figure.Face.Offsets)
            Write(writer, offsets);
        if (figure.Weapon is { } weapon)
        {
            Write(writer, (Vector3[])[figure.Mounts.Root, figure.Mounts.Tip]);
            writer.Write(figure.Mounts.HasShield);
            WriteMesh(writer, weapon);
        }
        try
        {
            FileWrapper.Save(PathOf(look, quality), file.ToArray());
            foreach (var old in new DirectoryInfo(folder).GetFiles().OrderByDescending(info => info.LastWriteTimeUtc).Skip(MostFiles))
                old.Delete();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            EngineLog.Warning($"A figure could not be kept: {error.Message}");
        }
    }

    string PathOf(Look look, Quality quality) =>
        Path.Combine(folder, Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes($"{version}{quality}{JsonText.Write(look)}")))[..32]);

    static void WriteMesh(BinaryWriter writer, MeshData mesh)
    {
        Write(writer, mesh.Positions);
        Write(writer, mesh.Normals);
        Write(writer, mesh.Colors);
        Write(writer, mesh.Materials);
        Write(writer, mesh.Coordinates);
        Write(writer, mesh.Bones);
        Write(writer, mesh.Weights);
        Write(writer, mesh.Triangles);
    }

    static MeshData ReadMesh(BinaryReader reader) => new()
    {
        Positions = Read<Vector3>(reader),
        Normals = Read<Vector3>(reader),
        Colors = Read<byte>(reader),
        Materials = Read<Vector4>(reader),
        Coordinates = Read<Vector2>(reader),
        Bones = Read<byte>(reader),
        Weights = Read<Vector4>(reader),
        Triangles = Read<ushort>(reader),
    };

    static void Write<T>(BinaryWriter writer, T[] values) where T : unmanaged
    {
        writer.Write(values.Length);
        writer.Write(MemoryMarshal.AsBytes<T>(values));
    }

    static T[] Read<T>(BinaryReader reader) where T : unmanaged
    {
        var bytes = checked(reader.ReadInt32() * Marshal.SizeOf<T>());
        if (bytes < 0 || bytes > reader.BaseStream.Length - reader.BaseStream.Position)
            throw new EndOfStreamException();
        return MemoryMarshal.Cast<byte, T>(reader.ReadBytes(bytes)).ToArray();
    }
}
