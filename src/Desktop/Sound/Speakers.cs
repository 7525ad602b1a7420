using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Quenvar.Engine;
using Raylib_cs;

namespace Quenvar.Lirra.Desktop;

/// <summary>The sound device, which plays the output of the mixer. Without a device the game continues silently.</summary>
sealed unsafe partial class Speakers : IDisposable
{
    // The device calls a static function, so there is one mixer for the process.
    static readonly Mixer mixer = new();

    readonly Task opening = Task.Run(Open);

    public Mixer Mixer => mixer;

    public void Dispose()
    {
        opening.Wait();
        if (Raylib.IsAudioDeviceReady())
            Raylib.CloseAudioDevice();
    }

    /// <summary>Opens the device. Runs on another thread, because it takes up to a second on some machines.</summary>
    static void Open()
    {
        SilenceDriverErrors();
        Raylib.InitAudioDevice();
        if (!Raylib.IsAudioDeviceReady())
        {
            mixer.Silence();
            return;
        }
        Raylib.SetAudioStreamBufferSizeDefault(1024);
        var stream = Raylib.LoadAudioStream(Mixer.DefaultRate, 32, 2);
        Raylib.SetAudioStreamCallback(stream, &Fill);
        Raylib.PlayAudioStream(stream);
    }

    /// <summary>Without a device the library of the driver would print forty lines of errors.</summary>
    static void SilenceDriverErrors()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            _ = SetErrorHandler(&Ignore);
        }
        catch (DllNotFoundException)
        {
            // Without the library there are no messages.
        }
    }

    [LibraryImport("libasound.so.2", EntryPoint = "snd_lib_error_set_handler")]
    private static partial int SetErrorHandler(delegate* unmanaged[Cdecl]<void> handler);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Ignore() { }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Fill(void* buffer, uint frames) => mixer.Render(new(buffer, (int)frames * 2));
}
