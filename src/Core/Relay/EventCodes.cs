namespace Quenvar.Relay;

/// <summary>Who may raise an event. The master is a fighter too.</summary>
public enum RelayRole { Master, Fighter, Observer }

/// <summary>The events of a match.</summary>
public static class EventCodes
{
    /// <summary>Seeds of the next round: the fight's, the master's deck, the other deck.</summary>
    public const byte Seed = 60;

    /// <summary>The sender's average round trip in milliseconds.</summary>
    public const byte RemoteRT = 61;

    /// <summary>The sender is ready to go on.</summary>
    public const byte Acknowledgement = 62;

    /// <summary>A spectator wants to see the match.</summary>
    public const byte InitObservation = 63;

    /// <summary>A part of the record of the round so far; an empty one ends it.</summary>
    public const byte StartObservation = 64;

    /// <summary>One more frame: its number, the master's input, the other's.</summary>
    public const byte ObserverDelta = 65;
    public const byte ObservationRoundEnd = 66;

    /// <summary>With the winner's emote.</summary>
    public const byte ObservationBattleEnd = 67;

    /// <summary>Inputs of the sender's last frames.</summary>
    public const byte FramePacket = 100;
    public const byte AckPacket = 101;

    /// <summary>The frame after which both count from 0 again.</summary>
    public const byte ResetFrame = 102;

    /// <summary>Every event fits into one datagram, also on the narrowest line. The relay accepts no longer messages.</summary>
    const int MaxSize = 1000;

    /// <summary>The longest content of <see cref="RelayContentKind.Bytes"/>, after its kind and its length.</summary>
    public const int MaxBytes = MaxSize - 4;

    static readonly Dictionary<byte, (RelayRole Sender, RelayContentKind Content)> rules = new()
    {
        [Seed] = (RelayRole.Master, RelayContentKind.Ints),
        [RemoteRT] = (RelayRole.Fighter, RelayContentKind.Int),
        [Acknowledgement] = (RelayRole.Fighter, RelayContentKind.Nothing | RelayContentKind.Text),
        [InitObservation] = (RelayRole.Observer, RelayContentKind.Nothing),
        [StartObservation] = (RelayRole.Master, RelayContentKind.Bytes),
        [ObserverDelta] = (RelayRole.Master, RelayContentKind.Ints),
        [ObservationRoundEnd] = (RelayRole.Master, RelayContentKind.Int),
        [ObservationBattleEnd] = (RelayRole.Master, RelayContentKind.Text),
        [FramePacket] = (RelayRole.Fighter, RelayContentKind.Bytes),
        [AckPacket] = (RelayRole.Fighter, RelayContentKind.Bytes),
        [ResetFrame] = (RelayRole.Master, RelayContentKind.Int),
    };

    /// <summary>Whether an honest client in this role raises such an event.</summary>
    public static bool IsAllowed(byte code, RelayRole sender, RelayContentKind content, int size) =>
        rules.TryGetValue(code, out var rule) && (rule.Content & content) != 0 && size <= MaxSize &&
        (sender == rule.Sender || (sender == RelayRole.Master && rule.Sender == RelayRole.Fighter));
}
