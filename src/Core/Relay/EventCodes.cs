namespace Quenvar.Relay;

/// <summary>Who may raise an event. The master is a fighter too.</summary>
public enum RelayRole { Master, Fighter, Observer }

/// <summary>The events of a match.</summary>
public static class EventCodes
{
    /// <summary>Seeds of the next round: the fight's, the master's deck, the other deck.</summary>
    public const byte SEED = 60;

    /// <summary>The sender's average round trip in milliseconds.</summary>
    public const byte REMOTE_RT = 61;

    /// <summary>The sender is ready to go on.</summary>
    public const byte ACKNOWLEDGEMENT = 62;

    /// <summary>A spectator wants to see the match.</summary>
    public const byte INIT_OBSERVATION = 63;

    /// <summary>A part of the record of the round so far; an empty one ends it.</summary>
    public const byte START_OBSERVATION = 64;

    /// <summary>One more frame: its number, the master's input, the other's.</summary>
    public const byte OBSERVER_DELTA = 65;
    public const byte OBSERVATION_ROUND_END = 66;

    /// <summary>With the winner's emote.</summary>
    public const byte OBSERVATION_BATTLE_END = 67;

    /// <summary>Inputs of the sender's last frames.</summary>
    public const byte FRAME_PACKET = 100;
    public const byte ACK_PACKET = 101;

    /// <summary>The frame after which both count from 0 again.</summary>
    public const byte RESET_FRAME = 102;

    /// <summary>Every event fits into one datagram, also on the narrowest line. The relay accepts no longer messages.</summary>
    const int MaxSize = 1000;

    /// <summary>The longest content of <see cref="RelayContentKind.Bytes"/>, after its kind and its length.</summary>
    public const int MaxBytes = MaxSize - 4;

    static readonly Dictionary<byte, (RelayRole Sender, RelayContentKind Content)> rules = new()
    {
        [SEED] = (RelayRole.Master, RelayContentKind.Ints),
        [REMOTE_RT] = (RelayRole.Fighter, RelayContentKind.Int),
        [ACKNOWLEDGEMENT] = (RelayRole.Fighter, RelayContentKind.Nothing | RelayContentKind.Text),
        [INIT_OBSERVATION] = (RelayRole.Observer, RelayContentKind.Nothing),
        [START_OBSERVATION] = (RelayRole.Master, RelayContentKind.Bytes),
        [OBSERVER_DELTA] = (RelayRole.Master, RelayContentKind.Ints),
        [OBSERVATION_ROUND_END] = (RelayRole.Master, RelayContentKind.Int),
        [OBSERVATION_BATTLE_END] = (RelayRole.Master, RelayContentKind.Text),
        [FRAME_PACKET] = (RelayRole.Fighter, RelayContentKind.Bytes),
        [ACK_PACKET] = (RelayRole.Fighter, RelayContentKind.Bytes),
        [RESET_FRAME] = (RelayRole.Master, RelayContentKind.Int),
    };

    /// <summary>Whether an honest client in this role raises such an event.</summary>
    public static bool IsAllowed(byte code, RelayRole sender, RelayContentKind content, int size) =>
        rules.TryGetValue(code, out var rule) && (rule.Content & content) != 0 && size <= MaxSize &&
        (sender == rule.Sender || (sender == RelayRole.Master && rule.Sender == RelayRole.Fighter));
}
