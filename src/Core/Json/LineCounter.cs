namespace Quenvar.Json;

/// <summary>Finds the lines of positions in a text that are passed in ascending order.</summary>
public sealed class LineCounter(byte[] text)
{
    int line = 1;
    long place;

    public int At(long wanted)
    {
        for (; place < wanted; place++)
            if (text[place] == '\n')
                line++;
        return line;
    }
}
