using Quenvar.Engine;

namespace Quenvar.Pooling;

/// <summary>An object that a pool reuses. Derived classes reset their content when it is rented or returned.</summary>
public class PoolObject : Component
{
    bool isPoolObjectActive;

    public string PoolName { get; internal set; } = "";

    /// <summary>When it may be taken back, or when it expires while it waits.</summary>
    internal double ExpirationTimestamp { get; set; }

    protected internal virtual void OnRented() { }
    protected internal virtual void OnReturned() { }

    protected override void OnWake() => isPoolObjectActive = Object.ActiveSelf;

    /// <summary>Shows at once; hides in the next frame, so that a copy that is rented again in this one never blinks.</summary>
    public void SetActive(bool active)
    {
        isPoolObjectActive = active;
        if (active)
            Object.SetActive(true);
    }

    protected override void OnFrame()
    {
        if (!isPoolObjectActive)
            Object.SetActive(false);
    }
}
