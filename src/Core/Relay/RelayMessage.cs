namespace Quenvar.Relay;

/// <summary>What a client asks of the relay. Each message begins with one of these.</summary>
public enum RelayRequest : byte
{
    /// <summary>Room, ticket and rules.</summary>
    Join,
    Leave,

    /// <summary>Code, whether later comers hear it, how many targets, the targets, the content.</summary>
    Event,
}

/// <summary>What the relay tells a client.</summary>
public enum RelayNotice : byte
{
    /// <summary>The client's own number, and the room's people.</summary>
    Joined,

    /// <summary>Why the room stays closed.</summary>
    Refused,

    /// <summary>The master's number, how many people there are, and each of them.</summary>
    Actors,

    /// <summary>Code, sender, content.</summary>
    Event,
}

/// <summary>What client and relay agree on.</summary>
public static class RelayProtocol
{
    /// <summary>Whoever speaks another version stays outside.</summary>
    public const string Version = "lirra-relay-1";

    /// <summary>Milliseconds of silence after which the other side counts as gone.</summary>
    public const int DisconnectTimeout = 8000;

    public static void Write(NetworkWriter writer, IReadOnlyCollection<RelayActor> actors)
    {
        writer.WriteByte((byte)actors.Count);
        foreach (var actor in actors)
        {
            writer.WritePackedInt32(actor.Number);
            writer.WriteByte((byte)(actor.IsObserver ? 1 : 0));
            writer.WritePackedInt32(actor.Rules);
        }
    }

    public static RelayActor[] ReadActors(NetworkReader reader)
    {
        var actors = new RelayActor[reader.ReadByte()];
        for (var i = 0; i < actors.Length; i++)
            actors[i] = new(reader.ReadPackedInt32(), reader.ReadByte() != 0, reader.ReadPackedInt32());
        return actors;
    }
}
