/*
 * Collects the text of one log line in a char buffer that belongs to the current thread. Alloc
 * empties the object, the Append methods and + operators write at Length and return the same
 * object for chaining, and ToSpan or ToString reads the result. Reserve grows the buffer as
 * needed, up to MaxLength. A line must be finished and read before anything on the same thread
 * calls Alloc again, including a ToString that logs.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Core.Logging;

/// <summary>
/// Builds a log line without intermediate strings. Each thread reuses a single object, so a new message overwrites the previous one. Lines
/// are cut at <see cref="MaxLength"/>.
/// </summary>
public sealed class LogStr : IDisposable
{
    public const int MaxLength = 0x40000;

    [ThreadStatic]
    static LogStr? ofThread;

    char[] buffer = new char[1024];

    LogStr() { }

    public int Length { get; private set; }

    public static LogStr Alloc()
    {
        var message = ofThread ??= new LogStr();
        message.Length = 0;
        return message;
    }

    /// <summary>
    /// Changes the left operand and returns it, unlike + on strings, so a partly built message
    /// can't be kept as a prefix for several lines.
    /// </summary>
    public static LogStr operator +(LogStr message, string? text) => message.Append(text);

    public static LogStr operator +(LogStr message, bool value) => message.Append(value);

    public static LogStr operator +(LogStr message, char value) => message.Append(value);

    public static LogStr operator +(LogStr message, int value) => message.Append(value);

    public static LogStr operator +(LogStr message, uint value) => message.Append(value);

    public static LogStr operator +(LogStr message, long value) => message.Append(value);

    public static LogStr operator +(LogStr message, ulong value) => message.Append(value);

    public static LogStr operator +(LogStr message, float value) => message.Append(value);

    public static LogStr operator +(LogStr message, double value) => message.AppendFormatted(value);

    public static LogStr operator +(LogStr message, Vector2 value) =>
        message.Append('(').Append(value.X).Append(',').Append(value.Y).Append(')');

    public static LogStr operator +(LogStr message, Vector3 value) =>
        message.Append('(').Append(value.X).Append(',').Append(value.Y).Append(',').Append(value.Z).Append(')');

    public static LogStr operator +(LogStr message, object? value) => message.Append(value);

    public LogStr Append(string? text) => Append(text.AsSpan());

    public LogStr Append(ReadOnlySpan<char> text)
    {
        text = text[..Math.Min(text.Length, MaxLength - Length)];
        Reserve(text.Length);
        text.CopyTo(buffer.AsSpan(Length));
        Length += text.Length;
        return this;
    }

    public LogStr Append(char value) => Append([value]);

    public LogStr Append(bool value) => Append(value ? "True" : "False");

    public LogStr Append(long value) => AppendFormatted(value);

    public LogStr Append(ulong value) => AppendFormatted(value);

    /// <summary>Appends a number with up to six decimal places, which are cut off instead of rounded.</summary>
    public LogStr Append(float value)
    {
        // Infinity, NaN and values from 2^64 up don't fit the ulong cast below, so the general
        // formatter writes them.
        if (!float.IsFinite(value) || MathF.Abs(value) >= ulong.MaxValue)
            return AppendFormatted(value);
        if (value < 0)
            Append('-');
        value = MathF.Abs(value);
        var whole = (ulong)value;
        Append(whole);
        var fraction = value - whole;
        if (fraction <= 0.00001f)
            return this;
        Append('.');
        // For 2.75, the fraction gives 7, then 5, and then 0, which ends the loop.
        for (var digit = 0; digit < 6 && fraction > 0.00001f; digit++)
        {
            fraction *= 10;
            Append((char)('0' + (int)fraction));
            fraction -= (int)fraction;
        }
        return this;
    }

    /// <summary>Appends any value. The elements of a sequence are written in brackets without separators.</summary>
    public LogStr Append(object? value)
    {
        if (value is null)
            return Append("null");
        // A string is itself a sequence of characters, so it is singled out here. A list of 1, 2
        // and 3 gives "[123]"; a nested sequence is written by its own ToString.
        if (value is string or not IEnumerable)
            return Append(value.ToString());
        Append('[');
        foreach (var element in (IEnumerable)value)
            Append(element?.ToString() ?? "null");
        return Append(']');
    }

    public LogStr AppendFormatted<T>(T value, ReadOnlySpan<char> format = default) where T : ISpanFormattable
    {
        Reserve(Math.Min(40, MaxLength - Length));
        // If the text doesn't fit, Length stays unchanged and the value is left out as a whole
        // instead of cut.
        if (value.TryFormat(buffer.AsSpan(Length), out var written, format, CultureInfo.InvariantCulture))
            Length += written;
        return this;
    }

    /// <summary>
    /// Leaves Length unchanged. MLog.Write uses it to put the level letter at index 0 once the
    /// level is known.
    /// </summary>
    public void Set(int index, char value) => buffer[index] = value;

    /// <summary>
    /// The span points into the reused buffer, so it must be read before the next message on this
    /// thread.
    /// </summary>
    public ReadOnlySpan<char> ToSpan() => buffer.AsSpan(0, Length);

    public override string ToString() => new(ToSpan());

    public void Dispose() { }

    /// <summary>
    /// At least doubles the buffer, so that many short appends cause few copies: with 1000
    /// characters used, 100 more grow it from 1024 to 2048. Callers must keep the sum within
    /// MaxLength, where growth stops.
    /// </summary>
    void Reserve(int more)
    {
        if (Length + more > buffer.Length)
            Array.Resize(ref buffer, Math.Min(MaxLength, Math.Max(buffer.Length * 2, Length + more)));
    }
}
