using Quenvar.Relay;

namespace Quenvar.Lirra.Battle;

/// <summary>
/// Sends frames to the opponent over an unreliable connection, which may lose, repeat and reorder packets: each packet contains all frames
/// that are not yet acknowledged. Its last byte is the round, so that a late packet is not taken for one of the next round.
/// </summary>
sealed class Messaging(IRelayClient relay, Action<IReadOnlyList<FramePacket>> onReceived, Action<int> onReset)
{
    readonly NetworkWriter writer = new();
    readonly NetworkReader reader = new();
    readonly List<FramePacket> packetsSent = new(128);
    readonly List<FramePacket> packetsReceived = new(128);
    readonly List<int> packetsAcked = new(128);
    int[] targetActors = [0];
    byte round;
    bool isRegistered, isFaultReported;

    /// <summary>The number of sent frames that belong to the previous round. The other side may still need them to finish it.</summary>
    int oldFrames;

    /// <summary>Listens to the opponent who is in the room now.</summary>
    public void RefreshNetworkID()
    {
        targetActors = [relay.OpponentActor];
        if (!isRegistered)
            relay.Received += HandleRelayEvent;
        isRegistered = true;
    }

    public void UnregisterRelayHandler()
    {
        relay.Received -= HandleRelayEvent;
        isRegistered = false;
    }

    public void Clear()
    {
        packetsSent.Clear();
        (round, oldFrames) = (0, 0);
    }

    /// <summary>The frames that follow count from 0 again.</summary>
    public void BeginRound()
    {
        packetsSent.RemoveRange(0, oldFrames);
        oldFrames = packetsSent.Count;
        round++;
    }

    public void AddNewFrame(int frameCounter, byte input) => packetsSent.Add(new(frameCounter, input));

    public void SendFramePacket()
    {
        writer.Reset();
        Packet.Serialize(packetsSent, writer);
        Send(EventCodes.FramePacket, round);
    }

    void Send(byte code, byte ofRound)
    {
        writer.WriteByte(ofRound);
        relay.Raise(code, writer.ToArray(), reliable: false, targetActors);
    }

    /// <summary>Only the master announces a reset; false on the other side.</summary>
    public bool SendReset(int targetFrame)
    {
        if (!relay.IsMaster)
            return false;
        relay.Raise(EventCodes.ResetFrame, targetFrame, reliable: true, targetActors);
        return true;
    }

    void HandleRelayEvent(byte code, object? content, int sender)
    {
        if (sender != targetActors[0])
            return;
        try
        {
            if (code == EventCodes.ResetFrame && content is int target)
                onReset(target);
            else if (code == EventCodes.FramePacket && content is byte[] frames)
                ReceiveFrame(frames);
            else if (code == EventCodes.AckPacket && content is byte[] acks)
                ReceiveAck(acks);
        }
        catch (Exception fault) when (NetworkReader.IsFault(fault))
        {
            // A broken packet can be ignored: the next one holds the same frames.
            if (!isFaultReported)
                EngineLog.Warning("The other fighter sends frames that make no sense; they are ignored");
            isFaultReported = true;
        }
    }

    void ReceiveFrame(byte[] content)
    {
        reader.SetData(content);
        Packet.Deserialize(reader, packetsReceived);
        var theirRound = reader.ReadByte();
        // Frames before the first number 0 belong to the previous round.
        var first = packetsReceived.FindIndex(frame => frame.FrameID == 0);
        if (theirRound == (byte)(round + 1) && first >= 0)
        {
            // The other side is already in the next round. It repeats the new frames until this side is there too.
            packetsReceived.RemoveRange(first, packetsReceived.Count - first);
            onReceived(packetsReceived);
        }
        else if (theirRound == round)
        {
            onReceived(first > 0 ? packetsReceived[first..] : packetsReceived);
        }
        else
        {
            return;
        }
        writer.Reset();
        Packet.SerializeAck(packetsReceived, writer);
        Send(EventCodes.AckPacket, round);
    }

    void ReceiveAck(byte[] content)
    {
        reader.SetData(content);
        Packet.DeserializeAck(reader, packetsAcked);
        var theirRound = reader.ReadByte();
        if (theirRound == round)
            // A side that has begun the round needs no older frames.
            Remove(0, packetsSent.Count);
        else if (theirRound == (byte)(round - 1))
            Remove(0, oldFrames);
    }

    void Remove(int start, int end)
    {
        for (var i = end - 1; i >= start; i--)
            if (packetsAcked.Contains(packetsSent[i].FrameID))
            {
                packetsSent.RemoveAt(i);
                if (i < oldFrames)
                    oldFrames--;
            }
    }
}
