using Quenvar.Relay;

namespace Quenvar.Lirra.Battle;

/// <summary>What the remote configuration may change. A setting of 0 leaves the usual value.</summary>
public sealed class LockstepOptions(RelaySettings settings)
{
    /// <summary>Seconds between a frame and its step, on the machine that made it. Hides how long the other side's frame takes.</summary>
    public float InputDelayMin { get; } = settings.LockstepInputDelay > 0 ? settings.LockstepInputDelay : 0.1f;

    /// <summary>A machine with a small lead stalls at most once in this many steps.</summary>
    public int SyncWindowDropDelay { get; } = settings.SyncWindowDropDelay > 0 ? settings.SyncWindowDropDelay : 2;
}

/// <summary>
/// Lets two machines run the same steps with the same inputs. In each fixed step a machine makes one frame with its own
/// input; a frame is played when both inputs are known and it is old enough. Each round counts its frames from 0, after a
/// reset that the master announces.
/// </summary>
public sealed class Lockstep
{
    /// <summary>The frame number of all steps outside a round.</summary>
    public const int IdleFrame = 1000;

    const int SyncWindow = 10, DropWindow = 6, ResetMargin = 10, StepsPerSecond = 50, SpareFrames = 2, MaxSpareFrames = 5;

    // Both machines also count frames before a match. A late one of those must not be taken for a frame of the first round.
    const int EarliestReset = 128;

    /// <summary>The seconds of delay that one frame makes up for. A game that draws one picture a second still sends ten frames.</summary>
    const double DelayPerFrame = 1 / 8d;

    /// <summary>Frames further ahead than this are invalid: one side can be ahead by twice the window at most.</summary>
    const int FrameStoreSize = 64;

    readonly IRelayClient relay;
    readonly Func<double> getTime;
    readonly LockstepOptions options;
    readonly Messaging messaging;
    readonly Frame?[] localFrames = new Frame?[FrameStoreSize], remoteFrames = new Frame?[FrameStoreSize];
    readonly Queue<OutputFrame> playoutBuffer = [];
    readonly Queue<byte> pendingInput = [];
    int frameCounter;
    int syncedFrame;
    int? targetResetFrame;
    int lastDrop;
    double? lastConsumed;
    double startTime, delayStart;
    bool enabled, isReady, isWaitingForZero, acceptingInput, dropFrame;

    /// <summary>No frame 0 has been played since the last start or reset.</summary>
    bool isIdle = true;

    /// <param name="getTime">The seconds of a clock that never pauses.</param>
    public Lockstep(IRelayClient relay, Func<double> getTime, RelaySettings? settings = null)
    {
        this.relay = relay;
        this.getTime = getTime;
        options = new(settings ?? new());
        messaging = new(relay, OnReceived, OnReset);
    }

    /// <summary>A round begins with the coming step.</summary>
    public event Action? SyncedStart;

    /// <summary>A step: the inputs of this machine and of the other, and its number.</summary>
    public event Action<byte, byte, int>? SyncedUpdate;

    /// <summary>Raised before a frame is made, which takes the next <see cref="SetInput"/>.</summary>
    public event Action? SyncedInput;

    /// <summary>This player is ready for a round that has not begun.</summary>
    public bool IsStarting { get; private set; }

    /// <summary>Seconds for which this player has waited for the round to begin.</summary>
    public double StartDelay => IsStarting ? getTime() - startTime : 0;

    /// <summary>Steps in which this machine waited for the other.</summary>
    public int Stalls { get; private set; }

    /// <summary>Seconds from an input to its step, in the last step.</summary>
    public double InputDelay { get; private set; }

    /// <summary>Seconds since the last usable frame of the other side.</summary>
    public double Silence => enabled && lastConsumed is { } time ? getTime() - time : 0;

    /// <summary>Like <see cref="Silence"/>, but a single frame does not end it: only eight a second keep it from growing.</summary>
    public double Delay => enabled && lastConsumed != null ? getTime() - delayStart : 0;

    public void Enable()
    {
        EngineLog.Info("[lockstep] Enable lockstep");
        messaging.RefreshNetworkID();
        lastConsumed = null;
        enabled = true;
    }

    /// <summary>Stops all steps until the next <see cref="Enable"/>.</summary>
    public void Disable() => enabled = false;

    public void CleanUp(bool unregisterRelayHandler)
    {
        Reset();
        messaging.Clear();
        (syncedFrame, enabled, isWaitingForZero, IsStarting) = (0, false, false, false);
        if (unregisterRelayHandler)
            messaging.UnregisterRelayHandler();
    }

    /// <summary>Sends an input with the next frame that is free.</summary>
    public void SetInput(byte input)
    {
        if (acceptingInput && input != 0)
            pendingInput.Enqueue(input);
    }

    /// <summary>This machine is ready for a round; it begins when the other one is ready too.</summary>
    public void StartSimulation()
    {
        if (!Check.That(enabled, "StartSimulation while disabled!") ||
            !Check.That(!isWaitingForZero, "StartSimulation while in resetting state!"))
            return;
        (isReady, IsStarting, acceptingInput, isIdle, startTime) = (true, true, false, true, getTime());
        var target = Math.Max(2 * frameCounter - syncedFrame + ResetMargin, EarliestReset);
        if (messaging.SendReset(target))
            OnReset(target);
    }

    void OnReset(int target)
    {
        if (Check.That(enabled, "Received reset while disabled!") &&
            Check.That(!isWaitingForZero, "Received reset while in resetting state!"))
            targetResetFrame = target;
    }

    /// <summary>One step of 0.02 s.</summary>
    public void FixedStep()
    {
        if (!enabled)
            return;
        lastConsumed ??= delayStart = getTime();
        // The reset may be announced after its frame has passed.
        var isResetDue = frameCounter >= targetResetFrame;
        if (isResetDue && isReady)
        {
            Reset();
            messaging.BeginRound();
            messaging.AddNewFrame(0, 0);
        }
        if (isWaitingForZero || isResetDue)
        {
            messaging.SendFramePacket();
            relay.Service();
            if (!isWaitingForZero)
                UpdateOutputFrames();
            return;
        }

        var isNewFrame = !dropFrame;
        if (isNewFrame)
            SyncedInput?.Invoke();
        relay.Service();
        UpdateOutputFrames();
        if (isNewFrame)
        {
            pendingInput.TryDequeue(out var input);
            messaging.AddNewFrame(frameCounter, input);
            Store(localFrames, frameCounter, input);
        }
        messaging.SendFramePacket();
        ConsumeFrames();
        EvaluateDrop();
        if (!dropFrame)
            frameCounter++;
    }

    void Reset()
    {
        pendingInput.Clear();
        playoutBuffer.Clear();
        Array.Clear(localFrames);
        Array.Clear(remoteFrames);
        (frameCounter, syncedFrame, lastDrop, targetResetFrame) = (0, -1, 0, null);
        (isReady, isWaitingForZero, acceptingInput, dropFrame, isIdle) = (false, true, false, false, true);
    }

    void UpdateOutputFrames()
    {
        if (playoutBuffer.TryPeek(out var frame) && getTime() - frame.Timestamp > options.InputDelayMin)
        {
            playoutBuffer.Dequeue();
            InputDelay = getTime() - frame.Timestamp;
            if (frame.Number == 0)
            {
                (acceptingInput, isIdle, IsStarting) = (true, false, false);
                SyncedStart?.Invoke();
            }
            SyncedUpdate?.Invoke(frame.LocalInput, frame.RemoteInput, frame.Number);
        }
        else if (isIdle)
        {
            SyncedUpdate?.Invoke(0, 0, IdleFrame);
        }
    }

    /// <summary>Stores the input of a frame. The first one received counts.</summary>
    void Store(Frame?[] frames, int number, byte input)
    {
        if (number > syncedFrame && number <= syncedFrame + FrameStoreSize)
            frames[number % FrameStoreSize] ??= new(input, getTime());
    }

    /// <summary>Frames of the other side, all of one round.</summary>
    void OnReceived(IReadOnlyList<FramePacket> frames)
    {
        foreach (var frame in frames)
        {
            Store(remoteFrames, frame.FrameID, frame.Input);
            isWaitingForZero &= frame.FrameID != 0;
        }
        ConsumeFrames();
    }

    /// <summary>Queues the frames whose two inputs are known, strictly in order.</summary>
    void ConsumeFrames()
    {
        while (localFrames[(syncedFrame + 1) % FrameStoreSize] is { } local &&
            remoteFrames[(syncedFrame + 1) % FrameStoreSize] is { } remote)
        {
            syncedFrame++;
            localFrames[syncedFrame % FrameStoreSize] = remoteFrames[syncedFrame % FrameStoreSize] = null;
            lastConsumed = getTime();
            delayStart = Math.Min(getTime(), delayStart + DelayPerFrame);
            playoutBuffer.Enqueue(new(local.Input, remote.Input, syncedFrame, local.Timestamp));
        }
    }

    /// <summary>
    /// Decides whether the next step makes no new frame. A machine that is far ahead of the other stops, and one that is a little
    /// ahead slows down. So does one that buffers more frames than the input delay needs, and with many of them it stops: otherwise
    /// inputs would stay late after a short disturbance.
    /// </summary>
    void EvaluateDrop()
    {
        var lead = frameCounter - syncedFrame;
        lastDrop++;
        var spare = playoutBuffer.Count - options.InputDelayMin * StepsPerSecond;
        dropFrame = lead > SyncWindow || spare > MaxSpareFrames
            || ((lead >= DropWindow || spare > SpareFrames) && lastDrop > options.SyncWindowDropDelay);
        if (!dropFrame)
            return;
        lastDrop = 0;
        Stalls++;
    }

    readonly record struct Frame(byte Input, double Timestamp);
    readonly record struct OutputFrame(byte LocalInput, byte RemoteInput, int Number, double Timestamp);
}
