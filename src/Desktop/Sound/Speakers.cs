using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Quenvar.Engine;
using Raylib_cs;

namespace Quenvar.Lirra.Desktop;

/// <summary>The machine's sound device, which plays what the mixer mixes. Without one the game is silent and goes on.</summary>
sealed unsafe partial class Speakers : IDisposable
{
    // The device asks a plain function, so there is one mixer for the process.
    static readonly Mixer TheMixer = new();

    readonly Task opening = Task.Run(Open);

    public Mixer Mixer => TheMixer;

    public void Dispose()
    {
        opening.Wait();
        if (Raylib.IsAudioDeviceReady())
            Raylib.CloseAudioDevice();
    }

    /// <summary>Takes up to a second on some machines, while the first picture need not wait for it.</summary>
    static void Open()
    {
        HushDriver();
        Raylib.InitAudioDevice();
        if (!Raylib.IsAudioDeviceReady())
        {
            TheMixer.Silence();
            return;
        }
        Raylib.SetAudioStreamBufferSizeDefault(1024);
        var stream = Raylib.LoadAudioStream(Mixer.DefaultRate, 32, 2);
        Raylib.SetAudioStreamCallback(stream, &Fill);
        Raylib.PlayAudioStream(stream);
    }

    /// <summary>Where there is no device, the driver's library would tell the player so in forty lines.</summary>
    static void HushDriver()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            _ = SetErrorHandler(&Ignore);
        }
        catch (DllNotFoundException)
        {
            // No such library, no such lines.
        }
    }

    [LibraryImport("libasound.so.2", EntryPoint = "snd_lib_error_set_handler")]
    private static partial int SetErrorHandler(delegate* unmanaged[Cdecl]<void> handler);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Ignore() { }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Fill(void* buffer, uint frames) => TheMixer.Render(new(buffer, (int)frames * 2));
}
