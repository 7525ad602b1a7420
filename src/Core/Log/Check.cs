using System.Runtime.CompilerServices;

namespace Quenvar.Log;

/// <summary>Assertions that report a broken contract and go on.</summary>
public static class Check
{
    /// <summary>Reports the message when the condition does not hold; returns the condition.</summary>
    public static bool That(bool condition, string message = "Assertion failed")
    {
        if (!condition)
            EngineLog.Write(EngineLogType.Assert, message);
        return condition;
    }

    /// <summary>The same for a composed message, which is only composed when it is needed.</summary>
    public static bool That(bool condition, [InterpolatedStringHandlerArgument(nameof(condition))] ref Message message)
    {
        if (!condition)
            EngineLog.Write(EngineLogType.Assert, message.Text);
        return condition;
    }

    /// <summary>Composes an assertion's message, or nothing when the condition holds.</summary>
    [InterpolatedStringHandler]
    public ref struct Message
    {
        DefaultInterpolatedStringHandler text;

        public Message(int literalLength, int formattedCount, bool condition, out bool isNeeded)
        {
            isNeeded = !condition;
            text = isNeeded ? new(literalLength, formattedCount) : default;
        }

        internal string Text => text.ToStringAndClear();

        public void AppendLiteral(string value) => text.AppendLiteral(value);
        public void AppendFormatted<T>(T value, string? format = null) => text.AppendFormatted(value, format);
    }
}
