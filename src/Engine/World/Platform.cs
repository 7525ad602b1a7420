namespace Quenvar.Engine;

/// <summary>What the desktop around the game does for it. This one, for games without a window, only remembers.</summary>
public class Platform
{
    public virtual string Clipboard { get; set; } = "";

    /// <summary>The link with which the game was opened, or last brought back; empty without one.</summary>
    public virtual string OpenedLink { get; set; } = "";

    /// <summary>Shows a web address in the player's browser.</summary>
    public virtual void Open(Uri address) => EngineLog.Info($"Nobody is there to open {address}");

    /// <summary>Tells the player something while he looks at another window. Calls back, on any thread, when he follows it.</summary>
    public virtual void Notify(string title, string message, Action followed) => EngineLog.Info($"{title}: {message}");

    /// <summary>Asks the desktop to give the game's window the focus.</summary>
    public virtual void BringToFront() { }

    /// <summary>Shows a file of the game in the desktop's file manager.</summary>
    public virtual void ShowFile(string path) => EngineLog.Info($"Nobody is there to show {path}");

    /// <summary>
    /// Returns memory that is no longer in use, beside the running game. Thoroughly, the game stands still for some hundredths of a
    /// second: for moments in which nothing moves.
    /// </summary>
    public virtual void GiveBackMemory(bool thoroughly = false) { }
}
