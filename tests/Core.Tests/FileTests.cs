/*
 * Exercises what is kept on disk or turned into bytes: files, preferences, secrets, signatures,
 * ciphers, compression and CSV lines. Each test gets its own TestSession, whose temporary folder
 * is the root for the relative paths and is deleted in Dispose. A restart is played by dropping
 * the singletons, after which the next use has to read the file again.
 */
namespace Quenvar.Tests;

public sealed class FileTests : IDisposable
{
    readonly TestSession session = new();

    public void Dispose() => session.Dispose();

    [Fact]
    public void Saving_replaces_a_file_as_a_whole_and_leaves_nothing_beside_it()
    {
        FileWrapper.Save("Cache/notes.txt", "a long first version");
        // Much shorter than the first text, so any remainder of the old file would show. The two
        // bytes expected below also rule out a byte order mark.
        FileWrapper.Save("Cache/notes.txt", "ü");

        Assert.Equal("ü", FileWrapper.LoadAsString("Cache/notes.txt"));
        Assert.Equal([0xC3, 0xBC], FileWrapper.LoadAsByteArray("Cache/notes.txt"));
        Assert.Single(Directory.GetFiles(Path.Combine(session.Folder, "Cache")));
        FileWrapper.Delete("Cache/notes.txt");
        // Neither the folder nor the file exists, and deleting must still not raise.
        FileWrapper.Delete("Nowhere/notes.txt");
        Assert.False(FileWrapper.IsExist("Cache/notes.txt"));
    }

    [Fact]
    public void Preferences_outlive_a_restart_and_a_damaged_file_starts_them_anew()
    {
        Preferences.SetInt("number", -3);
        Preferences.SetFloat("volume", 0.5f);
        Singleton.ClearAllSingleton();
        Assert.Equal((-3, 0.5f, 7), (Preferences.GetInt("number"), Preferences.GetFloat("volume"), Preferences.GetInt("other", 7)));

        Singleton.ClearAllSingleton();
        // Written after the singletons are dropped and before the next read, so the new instance
        // meets JSON that breaks off. It starts empty instead of raising.
        FileWrapper.Save("preferences.json", "{\"number\":");
        Assert.False(Preferences.HasKey("number"));
    }

    [Fact]
    public void A_secret_is_made_once_and_shared_by_all_who_start_together()
    {
        var folder = Path.Combine(session.Folder, "secrets");
        var found = new string[8];
        // Each thread has its own Secrets object, so they can agree only through the folder.
        Parallel.For(0, found.Length, i => found[i] = new Secrets(folder).Get("request-password"));

        Assert.Equal(64, found[0].Length);
        Assert.Single(found.Distinct());
        Assert.NotEqual(found[0], new Secrets(folder).Get("other"));
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.None, File.GetUnixFileMode(folder) & (UnixFileMode.GroupExecute | UnixFileMode.OtherExecute));
    }

    [Fact]
    public void Requests_are_signed_over_their_values_in_the_order_of_names()
    {
        // HMAC-SHA1 of "Hi There" under twenty bytes 0x0b, from the algorithm's published examples.
        var signature = Encryption.GenerateRequestHash([new("b", "There"), new("B", null), new("a", "Hi ")], new('\v', 20));
        // In the order of names the values join to "Hi There", and the null of "B" adds nothing.
        // The signature comes as Base64 and is turned into hex for the comparison.
        Assert.Equal("b617318655057264e28bc0b6fb378c8ef146be00", Convert.ToHexStringLower(Convert.FromBase64String(signature)));
    }

    [Fact]
    public void Ciphers_and_compression_give_back_what_they_took()
    {
        var key = Encryption.GenerateEncryptKey(out var iv);
        var cipher = Encryption.EncryptStringToBytes("sixteen letters!", key, iv);
        // 16 letters fill a block exactly, and the padding then adds a whole block more.
        Assert.Equal(32, cipher.Length);
        Assert.Equal("sixteen letters!", Encryption.DecryptStringFromBytes(cipher, key, iv));
        Assert.Equal("Grüße", CompressionUtils.GZipDecompressAsString(CompressionUtils.GZipCompressAsBase64("Grüße")));
        Assert.Equal("d41d8cd98f00b204e9800998ecf8427e", Encryption.CheckSum(""));
    }

    /// <summary>
    /// Empty fields at the start and in the middle are kept, but a comma at the end opens no
    /// further field. Blanks around a quoted field go, while those of an unquoted one stay.
    /// </summary>
    [Theory]
    [InlineData("a,\"b,c\",d", "a|b,c|d")]
    [InlineData("\"say \"\"no\"\" twice\"", "say \"no\" twice")]
    [InlineData("\"\"\"No\"\", he said\",b", "\"No\", he said|b")]
    [InlineData("\"\"", "\"")]
    [InlineData("a,b,", "a|b")]
    [InlineData(",a", "|a")]
    [InlineData("a,,b", "a||b")]
    [InlineData("a,  \"inner\" , b ", "a|inner| b ")]
    public void Lines_split_into_fields(string line, string fields) => Assert.Equal(fields, string.Join('|', CSVParser.SplitLine(line)));
}
