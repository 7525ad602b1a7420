/*
 * Checks that cached texts survive a restart, expire on time and recover from trouble with the
 * disk. Tests store texts through CacheManager in the folder of a TestSession, then call Restart
 * to see what was really kept.
 */
using Quenvar.Cache;

namespace Quenvar.Tests;

public sealed class CacheTests : IDisposable
{
    readonly TestSession session = new();

    public void Dispose() => session.Dispose();

    /// <summary>
    /// Dropping the singletons forces a new manager that knows only what was saved, as after a new
    /// start of the program.
    /// </summary>
    static CacheManager Restart()
    {
        Singleton.ClearAllSingleton();
        return CacheManager.Instance;
    }

    string[] Files => Directory.GetFiles(Path.Combine(session.Folder, "Cache"));

    [Fact]
    public void Data_lasts_until_it_expires_and_takes_its_file_along()
    {
        var cache = Restart();
        cache.Get<TextCacheData>("../../preferences.json")!.SetText("outside").Save();
        cache.Get<TextCacheData>("Metadata.json")!.SetText("inside").Save();
        cache.Get<TextCacheData>("unsaved")!.SetText("lost");

        cache = Restart();
        Assert.Equal("outside", cache.Get<TextCacheData>("../../preferences.json")!.GetText());
        Assert.Equal("inside", cache.Get<TextCacheData>("Metadata.json")!.GetText());
        Assert.Equal("none", cache.Get<TextCacheData>("unsaved")!.GetText("none"));
        // These are the index and one file for each saved id: the path in the first id did not
        // lead out of the folder, and the second id did not overwrite the index of the same name.
        Assert.Equal(3, Files.Length);

        cache.SetDuration("Metadata.json", TimeSpan.FromTicks(1));
        cache.Get<TextCacheData>("../../preferences.json")!.Save();
        Thread.Sleep(5);
        Assert.False(cache.IsExists("Metadata.json"));
        cache = Restart();
        Assert.Equal(2, Files.Length);
    }

    [Fact]
    public void Expired_data_is_gone_for_its_holder_and_its_id_is_free_again()
    {
        var cache = Restart();
        // A duration of zero expires at once, so the text set below is already gone when it is
        // read.
        var born = cache.Get<TextCacheData>("id", TimeSpan.Zero)!;
        Assert.Equal("none", born.SetText("late").GetText("none"));
        born.Save();
        cache.Get<TextCacheData>("id")!.SetText("new").Save();
        Assert.Equal("new", Restart().Get<TextCacheData>("id")!.GetText());
    }

    [Fact]
    public void Data_that_the_disk_refused_is_saved_the_next_time()
    {
        var data = Restart().Get<TextCacheData>("id")!;
        data.SetText("old").Save();
        var file = Files.Single(file => !file.EndsWith(".json", StringComparison.Ordinal));
        File.Delete(file);
        // A folder under the file's name makes the write fail. The data must still count as
        // unsaved afterwards, or the last Save, which brings no new text, would have nothing to
        // write.
        Directory.CreateDirectory(file);
        data.SetText("new").Save();
        Directory.Delete(file);
        data.Save();
        Assert.Equal("new", Restart().Get<TextCacheData>("id")!.GetText());
    }

    [Fact]
    public void A_damaged_index_starts_an_empty_cache()
    {
        Restart().Get<TextCacheData>("id")!.SetText("text").Save();
        FileWrapper.Save("Cache/Metadata.json", "{\"id\":");
        Assert.False(Restart().IsExists("id"));
        Assert.Equal("{}", FileWrapper.LoadAsString("Cache/Metadata.json"));
        // Only the index is left, so the text file that lost its entry was removed.
        Assert.Single(Files);
    }
}
