namespace Quenvar.Relay;

/// <summary>The first byte of each message from a client to the relay.</summary>
public enum RelayRequest : byte
{
    /// <summary>Room, ticket and rules.</summary>
    Join,
    Leave,

    /// <summary>Code, whether it is kept for those who join later, number of targets, targets, content.</summary>
    Event,
}

/// <summary>The first byte of each message from the relay to a client.</summary>
public enum RelayNotice : byte
{
    /// <summary>The client's own number, then the same as in <see cref="Actors"/>.</summary>
    Joined,

    /// <summary>The reason why the client cannot join.</summary>
    Refused,

    /// <summary>The master's number, the number of participants, and each of them.</summary>
    Actors,

    /// <summary>Code, sender, content.</summary>
    Event,
}

/// <summary>Constants and formats shared by client and relay.</summary>
public static class RelayProtocol
{
    /// <summary>The relay refuses clients with another version.</summary>
    public const string Version = "lirra-relay-1";

    /// <summary>Milliseconds of silence after which the relay counts a client as gone.</summary>
    public const int DisconnectTimeout = 8000;

    /// <summary>Milliseconds between two pings of the relay, by which a client knows that its own connection holds.</summary>
    public const int PingInterval = 200;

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
