using Quenvar.Engine;

namespace Quenvar.Utilities;

/// <summary>Hosts routines that outlive the object that starts them.</summary>
public sealed class GlobalCoroutineStarter : MonoSingleton<GlobalCoroutineStarter>;

/// <summary>Lets a routine wait for some real seconds, or until <see cref="Clear"/> is called.</summary>
public sealed class WaitTimeout(float timeoutDuration) : Wait
{
    readonly Clock clock = World.Current.Clock;
    readonly double startTime = World.Current.Clock.UnscaledTime;
    float timeoutDuration = timeoutDuration;

    public override bool KeepWaiting => clock.UnscaledTime - startTime < timeoutDuration;

    public void Clear() => timeoutDuration = 0;
}
