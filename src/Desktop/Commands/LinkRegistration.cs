using System.ComponentModel;
using System.Diagnostics;
using System.Text.RegularExpressions;
using Microsoft.Win32;
using Quenvar.DeepLink;

namespace Quenvar.Lirra.Desktop;

/// <summary>
/// Tells the player's desktop that this program opens "lirra://" links and signed ones. It changes nothing for other users.
/// </summary>
static partial class LinkRegistration
{
    const string EntryName = "lirra.desktop";

    static readonly string program = Path.Combine(AppContext.BaseDirectory, OperatingSystem.IsWindows() ? "lirra.exe" : "lirra");

    /// <param name="arguments">Go before the link.</param>
    public static void Update(IEnumerable<string> arguments)
    {
        if (Environment.IsPrivilegedProcess)
            return;
        try
        {
            if (OperatingSystem.IsWindows())
                WriteRegistry($"\"{program}\" {string.Concat(arguments.Select(argument => $"\"{argument}\" "))}\"%1\"");
            else if (OperatingSystem.IsLinux())
                WriteDesktopEntry($"{string.Join(' ', arguments.Prepend(program).Select(Quote))} %u");
        }
        catch (Exception failure)
        {
            EngineLog.Info($"Links will not open the game: {failure.Message}");
        }
    }

    [System.Runtime.Versioning.SupportedOSPlatform("windows")]
    static void WriteRegistry(string command)
    {
        foreach (var name in DeepLinkManager.Schemes)
        {
            using var scheme = Registry.CurrentUser.CreateSubKey($@"Software\Classes\{name}");
            scheme.SetValue("", "URL:Lirra");
            scheme.SetValue("URL Protocol", "");
            using var open = scheme.CreateSubKey(@"shell\open\command");
            open.SetValue("", command);
        }
    }

    static void WriteDesktopEntry(string command)
    {
        // A new user may not have this folder yet.
        var shared = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create);
        var folder = Path.Combine(shared, "applications");
        var file = Path.Combine(folder, EntryName);
        string[] types = [.. DeepLinkManager.Schemes.Select(scheme => $"x-scheme-handler/{scheme}")];
        var entry = $"""
            [Desktop Entry]
            Type=Application
            Name=Lirra
            Exec={command}
            MimeType={string.Join(';', types)};
            NoDisplay=true

            """;
        if (File.Exists(file) && File.ReadAllText(file) == entry)
            return;
        Directory.CreateDirectory(folder);
        File.WriteAllText(file, entry);
        Run("update-desktop-database", folder);
        Run("xdg-mime", ["default", EntryName, .. types]);
    }

    static void Run(string command, params string[] arguments)
    {
        try
        {
            using var running = Process.Start(
                new ProcessStartInfo(command, arguments) { RedirectStandardError = true, RedirectStandardOutput = true });
            running?.WaitForExit();
        }
        catch (Win32Exception)
        {
            // Not every desktop has both commands, and each needs only one.
        }
    }

    /// <summary>Quotes an argument as desktop entries want it, if it needs that.</summary>
    static string Quote(string argument) => PlainArgument.IsMatch(argument) ? argument
        : $"\"{SpecialCharacter.Replace(argument.Replace(@"\", @"\\\\").Replace("%", "%%"), @"\\$0")}\"";

    [GeneratedRegex(@"^[\w/.:=-]+$")] private static partial Regex PlainArgument { get; }

    [GeneratedRegex("[\"`$]")] private static partial Regex SpecialCharacter { get; }
}
