using System.IO.Pipes;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;
using Quenvar.DeepLink;
using Quenvar.Engine;

namespace Quenvar.Lirra.Desktop;

/// <summary>
/// Allows one window for each player. A second start passes its link to the first window and brings that to the front.
/// </summary>
sealed partial class OpenedLinks : IDisposable
{
    const int MaxLinkLength = 8192;

    static readonly TimeSpan timeout = TimeSpan.FromSeconds(10);

    readonly CancellationTokenSource stop = new();
    readonly TaskCompletionSource<World> world = new();
    readonly string pipeName;
    readonly FileStream ownership;

    OpenedLinks(string folder)
    {
        ownership = new(Path.Combine(folder, "opened"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        pipeName = NameOf(folder);
        _ = Listen();
    }

    /// <summary>
    /// Makes this process the player's only game. Null if another one is open. That one has received the link, or "" for none, if it
    /// could be reached.
    /// </summary>
    /// <param name="folder">The folder with the player's files.</param>
    public static OpenedLinks? Begin(string link, string folder)
    {
        Directory.CreateDirectory(folder);
        for (var end = DateTime.UtcNow + timeout; ; Thread.Sleep(20))
            try
            {
                return new(folder);
            }
            catch (IOException)
            {
                // A game that is closing takes no links any more, and releases the file soon. One that was started with another TMPDIR
                // cannot be reached.
                if (HandOver(link, folder) || DateTime.UtcNow > end)
                    return null;
            }
    }

    public static bool IsLink(string text) => text.Contains("://", StringComparison.Ordinal);

    static bool HandOver(string link, string folder)
    {
        try
        {
            // Windows lets only the program that the player has just started raise a window, or pass that right on.
            if (OperatingSystem.IsWindows())
                _ = AllowSetForegroundWindow(-1);
            using var pipe = new NamedPipeClientStream(".", NameOf(folder), PipeDirection.Out, PipeOptions.CurrentUserOnly);
            pipe.Connect(TimeSpan.Zero);
            pipe.Write(Encoding.UTF8.GetBytes(link));
            return true;
        }
        catch (Exception failure) when (failure is TimeoutException or IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// <param name="folder">On Windows, "C:\Games" and "c:\games" are the same.</param>
    static string NameOf(string folder) => "lirra-" + Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(
        OperatingSystem.IsWindows() ? folder.ToUpperInvariant() : folder)))[..16];

    async Task Listen()
    {
        while (!stop.IsCancellationRequested)
            try
            {
                await ReceiveLink();
            }
            catch (OperationCanceledException)
            {
                // The game ends.
            }
            catch (IOException)
            {
                // The pipe broke, and its link is lost; the next second gets a new pipe.
                await Task.Delay(1000);
            }
    }

    async Task ReceiveLink()
    {
        using var pipe = new NamedPipeServerStream(pipeName, PipeDirection.In, 1, PipeTransmissionMode.Byte,
            PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly);
        await pipe.WaitForConnectionAsync(stop.Token);
        var link = new byte[MaxLinkLength];
        var length = await pipe.ReadAtLeastAsync(link, MaxLinkLength, throwOnEndOfStream: false, stop.Token);
        var opened = await world.Task.WaitAsync(stop.Token);
        opened.Post(() => Open(opened, Encoding.UTF8.GetString(link, 0, length)));
    }

    static void Open(World world, string link)
    {
        world.Platform.BringToFront();
        if (link == "")
            return;
        world.Platform.OpenedLink = link;
        DeepLinkManager.Instance.SetDeepLink(link);
    }

    /// <summary>Opens links in this world, also those that were received before.</summary>
    public void OpenIn(World world) => this.world.SetResult(world);

    /// <summary>Stops receiving links. A game that is started from now on waits until this one has ended.</summary>
    public void Close() => stop.Cancel();

    public void Dispose()
    {
        Close();
        ownership.Dispose();
    }

    [LibraryImport("user32")]
    private static partial int AllowSetForegroundWindow(int process);
}
