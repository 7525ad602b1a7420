using System.Diagnostics;
using Quenvar.Engine;
using Raylib_cs;

namespace Quenvar.Lirra.Desktop;

/// <summary>The player's own clipboard and browser.</summary>
sealed class DesktopPlatform : Platform
{
    public override string Clipboard
    {
        get => Raylib.GetClipboardText_();
        set => Raylib.SetClipboardText(value);
    }

    /// <summary>Addresses come from servers and other players, so nothing but web pages is opened.</summary>
    public override void Open(Uri address)
    {
        if (!Check.That(address.Scheme == Uri.UriSchemeHttp || address.Scheme == Uri.UriSchemeHttps, $"{address} is no web page."))
            return;
        Start(new(address.AbsoluteUri) { UseShellExecute = true });
    }

    /// <summary>Only desktops with this command show notifications.</summary>
    public override void Notify(string title, string message, Action followed)
    {
        if (!OperatingSystem.IsLinux())
            return;
        // It says which action was taken when the notification is gone.
        Start(new("notify-send", ["--app-name=Lirra", "--action=default=Lirra", "--", title, message]) { RedirectStandardOutput = true }, answer =>
        {
            if (answer.StartsWith("default", StringComparison.Ordinal))
                followed();
        });
    }

    public override void BringToFront() => Raylib.SetWindowFocused();

    /// <summary>Opens the folder, never the file: nothing is run by mistake.</summary>
    public override void ShowFile(string path) => Start(new(Path.GetDirectoryName(Path.GetFullPath(path))!) { UseShellExecute = true });

    /// <summary>The runtime by itself would keep through a whole fight what loading has left behind.</summary>
    public override void GiveBackMemory(bool thoroughly = false)
    {
        if (thoroughly)
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        else
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
        _ = Task.Run(NativeHeap.ReturnGaps);
    }

    static void Start(ProcessStartInfo command, Action<string>? answered = null)
    {
        try
        {
            var started = Process.Start(command);
            if (answered == null)
                started?.Dispose();
            else
                _ = started?.StandardOutput.ReadToEndAsync().ContinueWith(answer => answered(answer.Result));
        }
        catch (Exception failure)
        {
            EngineLog.Warning($"Nothing opens {command.FileName}: {failure.Message}");
        }
    }
}
