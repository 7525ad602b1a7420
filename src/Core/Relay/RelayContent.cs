namespace Quenvar.Relay;

/// <summary>What an event can carry.</summary>
[Flags]
public enum RelayContentKind : byte { Nothing = 1, Int = 2, Ints = 4, Text = 8, Bytes = 16 }

/// <summary>Turns the content of events into bytes and back.</summary>
public static class RelayContent
{
    public static void Write(NetworkWriter writer, object? content)
    {
        switch (content)
        {
            case null:
                writer.WriteByte((byte)RelayContentKind.Nothing);
                break;
            case int number:
                writer.WriteByte((byte)RelayContentKind.Int);
                writer.WritePackedInt32(number);
                break;
            case int[] numbers:
                writer.WriteByte((byte)RelayContentKind.Ints);
                writer.WritePackedInt32(numbers.Length);
                foreach (var number in numbers)
                    writer.WritePackedInt32(number);
                break;
            case string text:
                writer.WriteByte((byte)RelayContentKind.Text);
                writer.WriteString(text);
                break;
            case byte[] bytes:
                writer.WriteByte((byte)RelayContentKind.Bytes);
                writer.WriteBlock(bytes);
                break;
            default:
                throw new ArgumentException($"No event carries a {content.GetType().Name}");
        }
    }

    public static object? Read(NetworkReader reader) => (RelayContentKind)reader.ReadByte() switch
    {
        RelayContentKind.Nothing => null,
        RelayContentKind.Int => reader.ReadPackedInt32(),
        RelayContentKind.Ints => ReadInts(reader),
        RelayContentKind.Text => reader.ReadString(),
        RelayContentKind.Bytes => reader.ReadBlock().ToArray(),
        _ => throw new EndOfStreamException(),
    };

    static int[] ReadInts(NetworkReader reader)
    {
        var count = reader.ReadPackedInt32();
        // Each number takes at least a byte. A false count must not cause a large allocation.
        if ((uint)count > (uint)reader.Left)
            throw new EndOfStreamException();
        var numbers = new int[count];
        for (var i = 0; i < count; i++)
            numbers[i] = reader.ReadPackedInt32();
        return numbers;
    }
}
