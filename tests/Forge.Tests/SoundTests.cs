/*
 * Checks the sound recipes against their own promises and the bank's cache on disk, using a
 * temporary folder per test.
 */
using Quenvar.Forge;
using Quenvar.Media;

public sealed class SoundTests : IDisposable
{
    static readonly string recipes = Path.Combine(ContentFiles.Folder, "sound");
    readonly string cache = Directory.CreateTempSubdirectory("lirra-").FullName;

    public void Dispose() => Directory.Delete(cache, true);

    [Fact]
    public void Every_sound_measures_as_its_recipe_promises() => Assert.Empty(SoundCheck.Findings(recipes));

    [Fact]
    public async Task Kept_sounds_are_the_made_ones_and_damaged_files_are_made_anew()
    {
        using var first = new SoundBank(recipes, cache);
        var made = (SoundData)await first.Get("parry", 1);
        var file = Assert.Single(Directory.GetFiles(cache, "*", SearchOption.AllDirectories));

        // A fresh bank on the same folder stands for a later run. Equal samples also require that
        // making a sound gives the same result each time.
        using (var second = new SoundBank(recipes, cache))
            Assert.Equal(made.Samples, ((SoundData)await second.Get("parry", 1)).Samples);
        // Drops the last 1000 bytes, so the third bank meets a file that is present but
        // incomplete.
        File.WriteAllBytes(file, File.ReadAllBytes(file)[..^1000]);
        using var third = new SoundBank(recipes, cache);
        Assert.Equal(made.Samples, ((SoundData)await third.Get("parry", 1)).Samples);
    }
}
