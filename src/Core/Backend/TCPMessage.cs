using System.Buffers.Binary;

namespace Quenvar.Backend;

/// <summary>The kinds of binary frames.</summary>
public enum BackendCoreMessageType : byte { Action, PushMessage, Welcome, KeepAlive }

/// <summary>A request that can also be sent in a binary frame.</summary>
public interface IBackendCoreRequest
{
    BackendCoreMessageType MessageType { get; }
}

/// <summary>
/// Messages in frames: "MESG", the format (2 bytes), the type, whether the body is compressed, its length (4 bytes), and the body. Numbers
/// are little-endian.
/// </summary>
public static class TCPMessage
{
    const int CurrentFormat = 1;
    const int HeaderLength = 12;

    static ReadOnlySpan<byte> Magic => "MESG"u8;

    public static byte[] Write(BackendCoreMessageType type, byte[] body, bool isCompressed = false)
    {
        if (isCompressed)
            body = CompressionUtils.GZipCompress(body);
        var frame = new byte[HeaderLength + body.Length];
        Magic.CopyTo(frame);
        BinaryPrimitives.WriteUInt16LittleEndian(frame.AsSpan(4), CurrentFormat);
        frame[6] = (byte)type;
        frame[7] = isCompressed ? (byte)1 : (byte)0;
        BinaryPrimitives.WriteInt32LittleEndian(frame.AsSpan(8), body.Length);
        body.CopyTo(frame, HeaderLength);
        return frame;
    }

    /// <summary>Splits what arrives into frames; throws when it is anything else.</summary>
    public sealed class Buffer(int longestMessage) : MessageBuffer(longestMessage)
    {
        readonly int longestBody = longestMessage - HeaderLength;

        public override bool TryTake(out ReadOnlyMemory<byte> message)
        {
            message = default;
            if (Unread.Length < HeaderLength)
                return false;
            var header = Unread.Span[..HeaderLength];
            var length = BinaryPrimitives.ReadInt32LittleEndian(header[8..]);
            if (!header.StartsWith(Magic) || BinaryPrimitives.ReadUInt16LittleEndian(header[4..]) != CurrentFormat
                || header[6] > (byte)BackendCoreMessageType.KeepAlive || header[7] > 1 || length < 0 || length > longestBody)
                throw new InvalidDataException("This is no message frame");
            if (Unread.Length < HeaderLength + length)
                return false;
            if (header[6] != (byte)BackendCoreMessageType.KeepAlive)
                message = Unread.Slice(HeaderLength, length);
            if (header[7] == 1)
                message = CompressionUtils.GZipDecompress(message.ToArray(), longestBody);
            Skip(HeaderLength + length);
            return true;
        }
    }
}
