namespace Quenvar.Engine;

/// <summary>The graphics quality.</summary>
public enum QualityLevel { Low, Medium, High }

public sealed partial class World
{
    public bool HasFocus { get; private set; } = true;
    public bool IsPaused { get; private set; }

    /// <summary>Raised when the game asks to quit; the window then stops running frames.</summary>
    public event Action? QuitRequested;

    /// <summary>Clamped to the known levels, because a stored value may lie outside.</summary>
    public QualityLevel Quality
    {
        get;
        set => field = (QualityLevel)Math.Clamp((int)value, (int)QualityLevel.Low, (int)QualityLevel.High);
    } = QualityLevel.High;

    /// <summary>The maximum frames per second, or 0 for no limit. Fixed steps do not depend on it.</summary>
    public int TargetFrameRate { get; set; }

    public Platform Platform { get; set; } = new();

    /// <summary>What the program knows about the machine; set by the window.</summary>
    public DeviceInfo Device { get; set; } = new();

    public void SetFocus(bool hasFocus)
    {
        if (HasFocus == hasFocus)
            return;
        HasFocus = hasFocus;
        Tell(component => component.OnAppFocus(hasFocus));
    }

    /// <summary>Tells the components that the window was minimised or restored.</summary>
    public void SetPaused(bool isPaused)
    {
        if (IsPaused == isPaused)
            return;
        IsPaused = isPaused;
        Tell(component => component.OnAppPaused(isPaused));
    }

    public void Quit() => QuitRequested?.Invoke();

    void Tell(Action<Component> hook)
    {
        using var scope = Enter();
        foreach (var component in FindAll<Component>())
            Call(component, hook);
    }
}
