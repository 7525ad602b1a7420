/*
 * Runs iterators in slices across frames. RoutineList.Start runs the first slice within the call;
 * later ones come from Resume, once per phase, or from the end of another routine. Step advances
 * the iterator on top of a stack until one yields something to wait for, and nested steps are
 * pushed onto that stack. The host component also keeps a list of its routines, which End updates.
 */
using System.Collections;

namespace Quenvar.Engine;

/// <summary>
/// Steps that run over many frames. They may yield null (the next frame), a <see cref="Wait"/>, another routine, or more steps.
/// </summary>
public sealed class Routine
{
    readonly Component host;
    readonly Action<Exception>? failed;
    readonly Stack<IEnumerator> steps = new();
    /// <summary>
    /// Routines that yielded this one. Their own wait is null meanwhile, so Resume passes over them
    /// and only Finish or Stop here moves them on.
    /// </summary>
    List<Routine>? waiting;
    Wait? wait;
    long waitingSince;
    bool isStepping;

    internal Routine(Component host, IEnumerator first, Action<Exception>? failed)
    {
        this.host = host;
        this.failed = failed;
        steps.Push(first);
        host.Routines.Add(this);
    }

    public bool IsRunning { get; private set; } = true;

    /// <summary>Stops the routine for good, and those that wait for it. A call from its own code takes effect at the next wait.</summary>
    public void Stop()
    {
        if (!IsRunning)
            return;
        End();
        var stopped = waiting;
        waiting = null;
        stopped?.ForEach(routine => routine.Stop());
    }

    /// <summary>Called in each phase of a frame; continues the routine if its wait is over.</summary>
    internal void Resume(FramePhase phase, long frame)
    {
        // A routine that yields null in frame 10 before that frame's Routines phase must not
        // continue until frame 11. The end-of-frame phase has no such limit, so that wait can end
        // in the frame in which it began.
        if (!IsRunning || wait is not { } current || current.Phase != phase || phase == FramePhase.Routines && waitingSince == frame)
            return;
        try
        {
            // This can run a condition supplied by game code, so an exception here ends the
            // routine just as one in a step does.
            if (current.KeepWaiting)
                return;
        }
        catch (Exception exception)
        {
            Fail(exception);
            return;
        }
        Step();
    }

    internal void Step()
    {
        wait = null;
        while (IsRunning)
        {
            var current = steps.Peek();
            bool hasMore;
            isStepping = true;
            try
            {
                hasMore = current.MoveNext();
            }
            catch (Exception exception)
            {
                isStepping = false;
                Fail(exception);
                return;
            }
            isStepping = false;
            if (!IsRunning)
            {
                // Stopped from inside this very step.
                Release();
                return;
            }
            if (hasMore)
            {
                if (IsWaiting(current.Current))
                    return;
                continue;
            }
            steps.Pop();
            if (steps.Count == 0)
                Finish();
        }
    }

    bool IsWaiting(object? yielded)
    {
        switch (yielded)
        {
            case Routine { IsRunning: false }:
                // Nothing is left to wait for, so Step goes on within the same frame.
                return false;
            case Routine other:
                (other.waiting ??= []).Add(this);
                return true;
            case IEnumerator more:
                // The new steps start at once, and the outer iterator continues when they are used
                // up.
                steps.Push(more);
                return false;
            default:
                Check.That(yielded is null or Wait, $"A routine of {host.Name} yielded {yielded}, which nobody can wait for");
                wait = yielded as Wait ?? Wait.NextFrame;
                wait.Begin(host.World.Clock);
                waitingSince = host.World.Clock.Frame;
                return true;
        }
    }

    void Fail(Exception exception)
    {
        if (failed == null)
            SafeInvoke.LogException(exception);
        else
            SafeInvoke.Invoke(() => failed(exception));
        // The failure handler may have stopped the routine already. Otherwise a failure counts as
        // an end: waiting routines continue, whereas Stop would stop them too.
        if (IsRunning)
            Finish();
    }

    void Finish()
    {
        End();
        var next = waiting;
        waiting = null;
        next?.ForEach(routine => routine.Step());
    }

    void End()
    {
        IsRunning = false;
        host.Routines.Remove(this);
        // An iterator cannot be disposed in the middle of its own MoveNext; Step releases it after
        // that call returns.
        if (!isStepping)
            Release();
    }

    /// <summary>Disposes the iterators, so that their "using" and "finally" blocks run.</summary>
    void Release()
    {
        // The innermost steps are disposed first, as nested "finally" blocks would run.
        while (steps.TryPop(out var left))
            if (left is IDisposable entered)
                SafeInvoke.Invoke(entered.Dispose);
    }
}

/// <summary>Every running routine of a world.</summary>
sealed class RoutineList(Clock clock)
{
    readonly List<Routine> routines = [];

    public Routine Start(Component host, IEnumerator steps, Action<Exception>? failed = null)
    {
        var routine = new Routine(host, steps, failed);
        if (!Check.That(host.Object.ActiveInHierarchy, $"{host.Object.Path} is not active and cannot run a routine"))
        {
            routine.Stop();
            return routine;
        }
        routine.Step();
        if (routine.IsRunning)
            routines.Add(routine);
        return routine;
    }

    public void Resume(FramePhase phase)
    {
        // Routines started during the loop have already had their first step and are left for the
        // next phase. Ended ones are removed only after the end-of-frame loop, which keeps the
        // indexes valid.
        var count = routines.Count;
        for (var i = 0; i < count; i++)
            routines[i].Resume(phase, clock.Frame);
        if (phase == FramePhase.EndOfFrame)
            routines.RemoveAll(static routine => !routine.IsRunning);
    }
}
