using System.Runtime.InteropServices;

namespace Quenvar.Lirra.Desktop;

/// <summary>Asks the desktop not to dim or lock the screen. A desktop that does not offer it is left alone.</summary>
static partial class ScreenSleep
{
    const int SessionBus = 0, Text = 's';
    const uint Continuous = 0x80000000, DisplayRequired = 2;

    static readonly Lock gate = new();
    static volatile bool isWanted;

    /// <summary>The desktop ends an inhibition with the connection that asked for it, so also when the game crashes.</summary>
    static nint connection;

    /// <summary>
    /// Whether the session has a bus. Otherwise the library would try to start one with a copy of this whole process, and each page of
    /// the game's memory would take several microseconds when it is next written.
    /// </summary>
    static bool HasBus => Environment.GetEnvironmentVariable("DBUS_SESSION_BUS_ADDRESS") != null
        || File.Exists(Path.Join(Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR"), "bus"));

    public static void Prevent(bool isPrevented)
    {
        if (OperatingSystem.IsWindows())
            _ = SetThreadExecutionState(Continuous | (isPrevented ? DisplayRequired : 0));
        else if (OperatingSystem.IsLinux() && HasBus)
        {
            isWanted = isPrevented;
            // The bus may answer late, which must not hold up a frame.
            Task.Run(Inhibit);
        }
    }

    static void Inhibit()
    {
        try
        {
            lock (gate)
            {
                if (!isWanted && connection != 0)
                {
                    dbus_connection_close(connection);
                    dbus_connection_unref(connection);
                    connection = 0;
                }
                if (isWanted && connection == 0 && (connection = dbus_bus_get_private(SessionBus, 0)) != 0)
                    SendInhibit();
            }
        }
        catch (DllNotFoundException)
        {
            EngineLog.Info("Without libdbus the screen may dim");
        }
    }

    static void SendInhibit()
    {
        dbus_connection_set_exit_on_disconnect(connection, 0);
        var call = dbus_message_new_method_call(
            "org.freedesktop.ScreenSaver", "/org/freedesktop/ScreenSaver", "org.freedesktop.ScreenSaver", "Inhibit");
        // Larger than the iterator of the library, whose form is private.
        Span<long> arguments = stackalloc long[16];
        dbus_message_iter_init_append(call, ref arguments[0]);
        foreach (var argument in new[] { "Lirra", "The game is busy" })
        {
            var text = Marshal.StringToCoTaskMemUTF8(argument);
            dbus_message_iter_append_basic(ref arguments[0], Text, in text);
            Marshal.FreeCoTaskMem(text);
        }
        dbus_connection_send(connection, call, 0);
        dbus_connection_flush(connection);
        dbus_message_unref(call);
    }

    [LibraryImport("kernel32")]
    private static partial uint SetThreadExecutionState(uint flags);

    [LibraryImport("libdbus-1.so.3")]
    private static partial nint dbus_bus_get_private(int bus, nint error);

    [LibraryImport("libdbus-1.so.3")]
    private static partial void dbus_connection_set_exit_on_disconnect(nint connection, int exits);

    [LibraryImport("libdbus-1.so.3")]
    private static partial int dbus_connection_send(nint connection, nint message, nint serial);

    [LibraryImport("libdbus-1.so.3")]
    private static partial void dbus_connection_flush(nint connection);

    [LibraryImport("libdbus-1.so.3")]
    private static partial void dbus_connection_close(nint connection);

    [LibraryImport("libdbus-1.so.3")]
    private static partial void dbus_connection_unref(nint connection);

    [LibraryImport("libdbus-1.so.3", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint dbus_message_new_method_call(string service, string path, string type, string method);

    [LibraryImport("libdbus-1.so.3")]
    private static partial void dbus_message_iter_init_append(nint message, ref long iterator);

    [LibraryImport("libdbus-1.so.3")]
    private static partial int dbus_message_iter_append_basic(ref long iterator, int type, in nint value);

    [LibraryImport("libdbus-1.so.3")]
    private static partial void dbus_message_unref(nint message);
}
