/*
 * Converts frame lists to bytes and back for Messaging, which writes a round byte after them and
 * reads it back next, so each reader must consume exactly what its writer wrote.
 */
using Quenvar.Relay;

namespace Quenvar.Lirra.Battle;

/// <summary>One side's input in one frame.</summary>
public readonly record struct FramePacket(int FrameID, byte Input);

/// <summary>Frames as bytes: how many, then each number, and its input unless they are only acknowledged.</summary>
public static class Packet
{
    public static void Serialize(IReadOnlyList<FramePacket> frames, NetworkWriter writer)
    {
        writer.WriteByte((byte)frames.Count);
        // The cast matches the count byte: 300 frames give 44, and just the first 44 follow.
        for (var i = 0; i < (byte)frames.Count; i++)
        {
            writer.WritePackedInt32(frames[i].FrameID);
            writer.WriteByte(frames[i].Input);
        }
    }

    public static void Deserialize(NetworkReader reader, List<FramePacket> frames)
    {
        frames.Clear();
        // Arguments are evaluated left to right, so the number is read before the input, as
        // written.
        for (var count = reader.ReadByte(); count > 0; count--)
            frames.Add(new(reader.ReadPackedInt32(), reader.ReadByte()));
    }

    public static void SerializeAck(IReadOnlyList<FramePacket> frames, NetworkWriter writer)
    {
        writer.WriteByte((byte)frames.Count);
        for (var i = 0; i < (byte)frames.Count; i++)
            writer.WritePackedInt32(frames[i].FrameID);
    }

    public static void DeserializeAck(NetworkReader reader, List<int> frames)
    {
        // Messaging reuses this list, so numbers from the previous packet must go.
        frames.Clear();
        for (var count = reader.ReadByte(); count > 0; count--)
            frames.Add(reader.ReadPackedInt32());
    }
}
