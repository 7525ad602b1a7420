/*
 * Packs bytes into gzip and unpacks them again, wholly in memory and with no state kept between
 * calls. The overloads for text and Base64 only convert before or after the two methods on byte
 * arrays, so both directions must keep to UTF-8.
 */
using System.IO.Compression;
using System.Text;

namespace Quenvar.Utilities;

/// <summary>Gzip of bytes and text, also as Base64.</summary>
public static class CompressionUtils
{
    public static byte[] GZipCompress(byte[] bytes)
    {
        var compressed = new MemoryStream();
        // Must be disposed before the array is taken: only then does the gzip stream write its
        // last data and trailer. This closes the memory stream too, but ToArray still works on a
        // closed one.
        using (var gzip = new GZipStream(compressed, CompressionLevel.Optimal))
            gzip.Write(bytes);
        return compressed.ToArray();
    }

    /// <param name="longest">Throws when the data unfolds to more bytes than this, as a few bytes can unfold to gigabytes.</param>
    public static byte[] GZipDecompress(byte[] compressedBytes, int longest = int.MaxValue)
    {
        using var gzip = new GZipStream(new MemoryStream(compressedBytes), CompressionMode.Decompress);
        var bytes = new MemoryStream();
        var part = new byte[16384];
        // A read may fill only some of the part; just 0 means the end.
        for (int count; (count = gzip.Read(part)) > 0;)
        {
            // Tested before the part is stored: with a longest of 20000, a total of 20000 passes
            // and 20001 throws.
            if (bytes.Length + count > longest)
                throw new InvalidDataException($"The data unfolds to more than {longest} bytes");
            bytes.Write(part, 0, count);
        }
        return bytes.ToArray();
    }

    public static byte[] GZipCompress(string text) => GZipCompress(Encoding.UTF8.GetBytes(text));
    public static string GZipCompressAsBase64(byte[] bytes) => Convert.ToBase64String(GZipCompress(bytes));
    public static string GZipCompressAsBase64(string text) => Convert.ToBase64String(GZipCompress(text));
    public static byte[] GZipDecompress(string compressedBase64, int longest = int.MaxValue) =>
        GZipDecompress(Convert.FromBase64String(compressedBase64), longest);
    public static string GZipDecompressAsString(byte[] compressedBytes) => Encoding.UTF8.GetString(GZipDecompress(compressedBytes));
    public static string GZipDecompressAsString(string compressedBase64) =>
        GZipDecompressAsString(Convert.FromBase64String(compressedBase64));
}
