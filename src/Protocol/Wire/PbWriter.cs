using System.Runtime.CompilerServices;
using System.Text;

namespace Veyra.Protocol;

/// <summary>
/// Writes the fields of a message body in one pass. Lengths are filled in after their content. Fields with default values are skipped.
/// </summary>
unsafe ref struct PbWriter(byte* start, byte* end)
{
    public byte* Position { get; private set; } = start;

    /// <summary>Writes a number, a boolean or an enumeration value.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Write<T>(uint key, T value) where T : unmanaged
    {
        if (PbValue<T>.IsDefault(value))
            return;
        WriteKey(Wire(key), PbValue<T>.Size(value));
        Write(value);
    }

    public void Write(uint key, string? value)
    {
        if (!string.IsNullOrEmpty(value))
            WriteText(key, value);
    }

    public void Write(uint key, byte[]? value)
    {
        if (value is not { Length: > 0 })
            return;
        var content = Enter(key);
        Write(value);
        Leave(content);
    }

    public void Write(uint key, List<string> values)
    {
        foreach (var value in values)
            WriteText(key, value ?? "");
    }

    public void Write<T>(uint key, PBList<T> values) where T : unmanaged
    {
        if (values.Count == 0)
            return;
        var content = Enter(key);
        foreach (var value in values.Valid)
        {
            Reserve(PbValue<T>.Size(value));
            Write(value);
        }
        Leave(content);
    }

    public void Write(ReadOnlySpan<byte> bytes)
    {
        Reserve(bytes.Length);
        bytes.CopyTo(new Span<byte>(Position, bytes.Length));
        Position += bytes.Length;
    }

    /// <summary>Starts a field with a length. Pass the returned address to <see cref="Leave"/> after writing the content.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public byte* Enter(uint key)
    {
        WriteKey(Wire(key), 1);
        return ++Position;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Leave(byte* content)
    {
        var length = Position - content;
        if (length < 0x80)
            content[-1] = (byte)length;
        else
            WidenLength(content, (int)length);
    }

    /// <summary>Makes room for a length of more than one byte by moving the content.</summary>
    void WidenLength(byte* content, int length)
    {
        var wider = PbFunc.encodeVarintSize((ulong)length) - 1;
        Reserve(wider);
        Buffer.MemoryCopy(content, content + wider, length, length);
        Position = content - 1;
        WriteVarint((ulong)length);
        Position += length;
    }

    void WriteText(uint key, string value)
    {
        var content = Enter(key);
        if (!Encoding.UTF8.TryGetBytes(value, new Span<byte>(Position, (int)(end - Position)), out var length))
            ThrowTooSmall();
        Position += length;
        Leave(content);
    }

    /// <summary>Writes a key. It always stores four bytes; for a key of three, the following value overwrites the last one.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    void WriteKey(uint wire, int valueSize)
    {
        var size = wire > 0xFFFFFF ? 4 : 3;
        Reserve(size + valueSize);
        *(uint*)Position = wire;
        Position += size;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    void Write<T>(T value) where T : unmanaged
    {
        if (PbValue<T>.IsFixed)
        {
            *(T*)Position = value;
            Position += sizeof(T);
        }
        else
            WriteVarint(PbValue<T>.ToBits(value));
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    void WriteVarint(ulong value)
    {
        var position = Position;
        for (; value >= 0x80; value >>= 7)
            *position++ = (byte)(value | 0x80);
        *position++ = (byte)value;
        Position = position;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    void Reserve(int length)
    {
        if (end - Position < length)
            ThrowTooSmall();
    }

    static void ThrowTooSmall() =>
        throw new ArgumentOutOfRangeException("dAtA", "The array is too small for the message: it needs Size() bytes behind the offset.");

    /// <summary>Returns the encoded bytes of a key. The compiler folds this into a constant, because all keys are constants.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static uint Wire(uint key)
    {
        var wire = key & 0x7F | 0x80 | (key << 1 & 0x7F00) | 0x8000 | (key << 2 & 0x7F0000);
        return key < 0x200000 ? wire : wire | 0x800000 | key >> 21 << 24;
    }
}
