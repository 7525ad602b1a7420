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

    /// <summary>The round so far.</summary>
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

    const int MaxSize = 1100, MaxRecordSize = 256 << 10;

    static readonly Dictionary<byte, (RelayRole Sender, RelayContentKind Content, int MaxSize)> rules = new()
    {
        [SEED] = (RelayRole.Master, RelayContentKind.Ints, MaxSize),
        [REMOTE_RT] = (RelayRole.Fighter, RelayContentKind.Int, MaxSize),
        [ACKNOWLEDGEMENT] = (RelayRole.Fighter, RelayContentKind.Nothing | RelayContentKind.Text, MaxSize),
        [INIT_OBSERVATION] = (RelayRole.Observer, RelayContentKind.Nothing, MaxSize),
        [START_OBSERVATION] = (RelayRole.Master, RelayContentKind.Text, MaxRecordSize),
        [OBSERVER_DELTA] = (RelayRole.Master, RelayContentKind.Ints, MaxSize),
        [OBSERVATION_ROUND_END] = (RelayRole.Master, RelayContentKind.Int, MaxSize),
        [OBSERVATION_BATTLE_END] = (RelayRole.Master, RelayContentKind.Text, MaxSize),
        [FRAME_PACKET] = (RelayRole.Fighter, RelayContentKind.Bytes, MaxSize),
        [ACK_PACKET] = (RelayRole.Fighter, RelayContentKind.Bytes, MaxSize),
        [RESET_FRAME] = (RelayRole.Master, RelayContentKind.Int, MaxSize),
    };

    /// <summary>Whether an honest client in this role raises such an event.</summary>
    public static bool IsAllowed(byte code, RelayRole sender, RelayContentKind content, int size) =>
        rules.TryGetValue(code, out var rule) && (rule.Content & content) != 0 && size <= rule.MaxSize &&
        (sender == rule.Sender || (sender == RelayRole.Master && rule.Sender == RelayRole.Fighter));
}
