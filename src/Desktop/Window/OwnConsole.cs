using System.Runtime.InteropServices;

namespace Quenvar.Lirra.Desktop;

/// <summary>The console window that Windows opens for a program that was not started from one.</summary>
static partial class OwnConsole
{
    /// <summary>
    /// Hides the window, because closing it ends the program. FreeConsole would close the output handles too; the next opened files
    /// would get the same ones, and every later message with them.
    /// </summary>
    public static void Hide()
    {
        if (OperatingSystem.IsWindows() && GetConsoleProcessList(out _, 1) == 1)
            _ = ShowWindow(GetConsoleWindow(), 0);
    }

    [LibraryImport("kernel32")]
    private static partial uint GetConsoleProcessList(out uint processes, uint length);

    [LibraryImport("kernel32")]
    private static partial nint GetConsoleWindow();

    [LibraryImport("user32")]
    private static partial int ShowWindow(nint window, int state);
}
