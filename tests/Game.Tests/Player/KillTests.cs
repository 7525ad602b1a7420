using System.Diagnostics;

namespace Quenvar.Tests;

/// <summary>A game and its server live in a process of their own, which ends without warning.</summary>
public sealed class KillTests
{
    const int Kills = 2;
    const string FolderVariable = "LIRRA_TEST_FOLDER";

    [Fact]
    public void Whatever_was_answered_survives_a_kill()
    {
        var folder = Directory.CreateTempSubdirectory("lirra-").FullName;
        var log = Path.Combine(folder, "answered");
        for (var kill = 0; kill < Kills; kill++)
        {
            using var victim = Process.Start(
                new ProcessStartInfo(Environment.ProcessPath!, ["--filter-method", $"*.{nameof(Play)}", "--explicit", "on"])
            {
                Environment = { [FolderVariable] = folder }, RedirectStandardOutput = true,
            })!;
            var known = Read(log).Length;
            while (Read(log).Length == known && !victim.WaitForExit(10))
                ;
            Assert.False(victim.WaitForExit(Random.Shared.Next(100)), "The game ended by itself");
            victim.Kill();
            victim.WaitForExit();
        }

        var answered = Read(log);
        using var game = new TestGame(folder: folder).SignIn();
        Assert.All(answered, line => Assert.Equal(CurrentPlayer.Profile.PlayerId, line[0]));
        // The next change may have been stored without its reply reaching the log.
        var last = int.Parse(answered[^1][1]);
        Assert.Contains(CurrentPlayer.Data.CardPresets[1].Length, new[] { DeckSize(last), DeckSize(last + 1) });
    }

    static string[][] Read(string log)
    {
        // The victim may write meanwhile, which Windows would refuse without the sharing.
        using var reader = new StreamReader(File.Open(log, FileMode.OpenOrCreate, FileAccess.Read, FileShare.ReadWrite));
        return [.. reader.ReadToEnd().Split('\n')[..^1].Select(line => line.Split(' '))];
    }

    static int DeckSize(int turn) => turn % 8 + 1;

    /// <summary>The victim: it changes and saves a deck until it is killed.</summary>
    [Fact(Explicit = true)]
    public void Play()
    {
        var folder = Environment.GetEnvironmentVariable(FolderVariable)!;
        using var game = new TestGame(folder: folder).SignIn();
        var cards = CurrentPlayer.Data.Cards.Where(CurrentPlayer.PresetManager.GetPreset(1).IsCompatible).ToArray();
        for (var turn = CurrentPlayer.Data.CardPresets[1].Length; ; turn++)
        {
            var reply = game.Ask(
                new Lirra.Data.UploadPresetRequest(1, [.. cards.Take(DeckSize(turn)).Select(card => card.GameDataID)], []));
            Assert.Equal(DeckSize(turn), reply.ModelData.CardPresets[1].Length);
            File.AppendAllText(Path.Combine(folder, "answered"), $"{CurrentPlayer.Profile.PlayerId} {turn}\n");
        }
    }
}
