using System.Buffers.Binary;
using System.Reflection.Metadata;
using System.Reflection.PortableExecutable;
using System.Text;

namespace Quenvar.Paint;

/// <summary>Reads the font files of Inter from the resources of the library that contains them.</summary>
static class InterPackage
{
    /// <summary>The font files by name ("Inter-Bold.ttf"); none when the program was built without them.</summary>
    public static Dictionary<string, byte[]> Read()
    {
        using var stream = typeof(InterPackage).Assembly.GetManifestResourceStream("Inter");
        if (stream == null)
            return [];
        try
        {
            return Unpack(Resource(stream, "!AvaloniaResources"));
        }
        catch (Exception e) when (e is BadImageFormatException or InvalidOperationException or ArgumentException)
        {
            EngineLog.Warning($"The typeface can't be read, another one takes its place: {e.Message}");
            return [];
        }
    }

    static byte[] Resource(Stream library, string name)
    {
        using var file = new PEReader(library);
        var metadata = file.GetMetadataReader();
        var entry = metadata.ManifestResources.Select(metadata.GetManifestResource).First(r => metadata.GetString(r.Name) == name);
        var resources = file.GetSectionData(file.PEHeaders.CorHeader!.ResourcesDirectory.RelativeVirtualAddress);
        var reader = resources.GetReader((int)entry.Offset, resources.Length - (int)entry.Offset);
        return reader.ReadBytes(reader.ReadInt32());
    }

    /// <summary>Reads an index of paths, offsets and sizes, and the files that follow it.</summary>
    static Dictionary<string, byte[]> Unpack(byte[] pack)
    {
        var files = new Dictionary<string, byte[]>();
        var start = 4 + BinaryPrimitives.ReadInt32LittleEndian(pack);
        using var index = new BinaryReader(new MemoryStream(pack, 8, start - 8), Encoding.UTF8);
        for (var count = index.ReadInt32(); count > 0; count--)
        {
            var path = index.ReadString();
            var offset = start + index.ReadInt32();
            var size = index.ReadInt32();
            files[path[(path.LastIndexOf('/') + 1)..]] = pack[offset..(offset + size)];
        }
        return files;
    }
}
