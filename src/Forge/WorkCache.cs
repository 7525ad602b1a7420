/*
 * Keeps generated data in one folder, a file per entry, whose name is a hash of version and key.
 * Save lets the caller write the content and then trims the folder; Load lets the caller read it
 * and returns null when it can't be used, so that the caller can generate it again. MeshFile
 * supplies matching write and read methods for meshes, whose format has no field names or tags:
 * both sides must agree on order and types.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;
using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>A disk cache for generated data. Entries of other versions are not found.</summary>
/// <param name="version">Must change with everything that the data depends on.</param>
/// <param name="mostFiles">The maximum number of files; the oldest are deleted.</param>
public sealed class WorkCache(string folder, string version, int mostFiles)
{
    public T? Load<T>(string key, Func<BinaryReader, T?> read) where T : class
    {
        var file = PathOf(key);
        if (!File.Exists(file))
            return null;
        try
        {
            using var reader = new BinaryReader(File.OpenRead(file));
            return read(reader);
        }
        catch (Exception error) when (FileWrapper.IsDiskFault(error)
            || error is InvalidDataException or IndexOutOfRangeException or OverflowException)
        {
            // A damaged file is treated as missing.
            return null;
        }
    }

    /// <summary>
    /// A disk fault only logs a warning, so callers can't rely on the entry being there afterwards.
    /// </summary>
    public void Save(string key, Action<BinaryWriter> write)
    {
        try
        {
            FileWrapper.Save(PathOf(key), file =>
            {
                // Disposing the writer flushes it, while the stream stays open for
                // FileWrapper.Save, which handed it out.
                using var writer = new BinaryWriter(file, Encoding.UTF8, leaveOpen: true);
                write(writer);
            });
            // Newest come first, so with a limit of 100 and 103 files the three oldest go. Age
            // counts from writing, as Load does not renew it. Every file in the folder counts, so
            // nothing else should be stored there.
            foreach (var old in new DirectoryInfo(folder).GetFiles().OrderByDescending(info => info.LastWriteTimeUtc).Skip(mostFiles))
                old.Delete();
        }
        catch (Exception error) when (FileWrapper.IsDiskFault(error))
        {
            EngineLog.Warning($"Finished work could not be kept: {error.Message}");
        }
    }

    /// <summary>
    /// Hashing allows any characters in a key; 32 hex digits are half of the SHA-256 value.
    /// </summary>
    string PathOf(string key) => Path.Combine(folder, Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(version + key)))[..32]);
}

/// <summary>Writes and reads meshes in their binary form.</summary>
static class MeshFile
{
    public static void WriteMeshes(this BinaryWriter writer, MeshData[] meshes)
    {
        // The count is one byte: 256 meshes throw here instead of being stored as 0.
        writer.Write(checked((byte)meshes.Length));
        foreach (var mesh in meshes)
            writer.WriteMesh(mesh);
    }

    public static MeshData[] ReadMeshes(this BinaryReader reader) =>
        [.. Enumerable.Range(0, reader.ReadByte()).Select(_ => reader.ReadMesh())];

    public static void WriteMesh(this BinaryWriter writer, MeshData mesh)
    {
        writer.WriteArray(mesh.Positions);
        writer.WriteArray(mesh.Normals);
        writer.WriteArray(mesh.Colors);
        writer.WriteArray(mesh.Materials);
        writer.WriteArray(mesh.Coordinates);
        writer.WriteArray(mesh.Bones);
        writer.WriteArray(mesh.Weights);
        writer.WriteArray(mesh.Triangles);
    }

    /// <summary>
    /// Initializers run from top to bottom, so the order of these lines is the file format and must
    /// match WriteMesh. After a change to either, old entries need a new cache version.
    /// </summary>
    public static MeshData ReadMesh(this BinaryReader reader) => new()
    {
        Positions = reader.ReadArray<Vector3>(),
        Normals = reader.ReadArray<Vector3>(),
        Colors = reader.ReadArray<byte>(),
        Materials = reader.ReadArray<Vector4>(),
        Coordinates = reader.ReadArray<Vector2>(),
        Bones = reader.ReadArray<byte>(),
        Weights = reader.ReadArray<Vector4>(),
        Triangles = reader.ReadArray<ushort>(),
    };

    public static void WriteArray<T>(this BinaryWriter writer, T[] values) where T : unmanaged
    {
        writer.Write(values.Length);
        writer.Write(MemoryMarshal.AsBytes<T>(values));
    }

    public static T[] ReadArray<T>(this BinaryReader reader) where T : unmanaged
    {
        // A damaged count can overflow here; the exception makes Load return null.
        var bytes = checked(reader.ReadInt32() * Marshal.SizeOf<T>());
        // Checked before allocating, so that a damaged count can't demand a huge array: 1000
        // Vector3 values need 12000 remaining bytes. This requires a stream that knows its length.
        if (bytes < 0 || bytes > reader.BaseStream.Length - reader.BaseStream.Position)
            throw new EndOfStreamException();
        var values = new T[bytes / Marshal.SizeOf<T>()];
        reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(values.AsSpan()));
        return values;
    }
}
