namespace Quenvar.Engine;

/// <summary>Services of the desktop. This default, for games without a window, only stores values and writes to the log.</summary>
public class Platform
{
    public virtual string Clipboard { get; set; } = "";

    /// <summary>The link with which the game was opened, or last brought back; empty without one.</summary>
    public virtual string OpenedLink
    {
        get => OpenedLinks.LastOrDefault("");
        set => OpenedLinks.Add(value);
    }

    /// <summary>All links of this run, the last one at the end. A restart of the game keeps them.</summary>
    public List<string> OpenedLinks { get; } = [];

    /// <summary>Shows a web address in the player's browser.</summary>
    public virtual void Open(Uri address) => EngineLog.Info($"Nobody is there to open {address}");

    /// <summary>Shows a desktop notification. Calls back, on any thread, when the player clicks it.</summary>
    public virtual void Notify(string title, string message, Action followed) => EngineLog.Info($"{title}: {message}");

    /// <summary>Asks the desktop to give the game's window the focus.</summary>
    public virtual void BringToFront() { }

    /// <summary>Keeps the screen from dimming and locking; otherwise the system's own setting holds.</summary>
    public virtual bool KeepsAwake { get; set; }

    /// <summary>Shows a file of the game in the desktop's file manager.</summary>
    public virtual void ShowFile(string path) => EngineLog.Info($"Nobody is there to show {path}");
}
