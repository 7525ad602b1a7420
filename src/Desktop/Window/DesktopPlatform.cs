using System.Diagnostics;
using Quenvar.Engine;
using Raylib_cs;

namespace Quenvar.Lirra.Desktop;

/// <summary>The services of the player's desktop.</summary>
sealed class DesktopPlatform : Platform
{
    public override string Clipboard
    {
        get => Raylib.GetClipboardText_() ?? "";
        set => Raylib.SetClipboardText(value);
    }

    /// <summary>Opens only web pages, because addresses can come from servers and other players.</summary>
    public override void Open(Uri address)
    {
        if (!Check.That(address.Scheme == Uri.UriSchemeHttp || address.Scheme == Uri.UriSchemeHttps, $"{address} is no web page."))
            return;
        Start(new(address.AbsoluteUri) { UseShellExecute = true });
    }

    /// <summary>Needs the command "notify-send", which many Linux desktops have.</summary>
    public override void Notify(string title, string message, Action followed)
    {
        if (!OperatingSystem.IsLinux())
            return;
        // With an action, the command prints the chosen one when the notification is closed. Versions before 0.7.10 refuse actions.
        const string Script = """notify-send --action=default=Lirra "$@" || notify-send "$@" """;
        string[] arguments = ["-c", Script, "sh", "--app-name=Lirra", "--", title, message];
        Start(new("sh", arguments) { RedirectStandardOutput = true }, answer =>
        {
            if (answer.StartsWith("default", StringComparison.Ordinal))
                followed();
        });
    }

    public override void BringToFront()
    {
        if (Raylib.IsWindowMinimized())
            Raylib.RestoreWindow();
        Raylib.SetWindowFocused();
    }

    public override bool KeepsAwake
    {
        get;
        set
        {
            if (field != value)
                ScreenSleep.Prevent(field = value);
        }
    }

    /// <summary>Opens the folder, not the file, so that nothing is executed by mistake.</summary>
    public override void ShowFile(string path) => Start(new(Path.GetDirectoryName(Path.GetFullPath(path))!) { UseShellExecute = true });

    static void Start(ProcessStartInfo command, Action<string>? answered = null)
    {
        try
        {
            var started = Process.Start(command);
            if (answered == null)
                started?.Dispose();
            else
                _ = started?.StandardOutput.ReadToEndAsync().ContinueWith(answer =>
                {
                    using (started)
                        answered(answer.Result);
                });
        }
        catch (Exception failure)
        {
            EngineLog.Warning($"Nothing opens {command.FileName}: {failure.Message}");
        }
    }
}
