/*
 * Keeps UTF-8 bytes in a native block together with the used length and the capacity. The
 * constructors that take text or bytes allocate exactly what they need. The Append methods first
 * call Grow, which makes room and returns the old end, and then write there through Room.
 * Conversion to a string decodes only the used bytes, so no terminator is stored.
 */
using System.Text;

namespace Core.Memory;

/// <summary>UTF-8 text in native memory. Copies share the memory, and only one of them may free it.</summary>
public unsafe struct MemString : IDisposable
{
    /// <summary>
    /// Append may reallocate this address and Dispose frees it, so both need the start of a block
    /// from NativeMemFFI.
    /// </summary>
    public MemString(nint ptr, int length) => (Ptr, Length, Capacity) = (ptr, length, length);

    public MemString(int capacity) => (Ptr, Capacity) = (NativeMemFFI.Alloc(capacity), capacity);

    public MemString(string text) : this(text.AsSpan())
    {
    }

    public MemString(ReadOnlySpan<char> text) : this(Encoding.UTF8.GetByteCount(text))
    {
        Length = Capacity;
        Encoding.UTF8.GetBytes(text, Room);
    }

    public MemString(ReadOnlySpan<byte> bytes) : this(bytes.Length)
    {
        Length = Capacity;
        bytes.CopyTo(Room);
    }

    /// <summary>Length in bytes.</summary>
    public int Length { get; private set; }

    public int Capacity { get; private set; }

    public nint Ptr { get; private set; }

    readonly Span<byte> Room => new((void*)Ptr, Capacity);

    readonly ReadOnlySpan<byte> Bytes => new((void*)Ptr, Length);

    /// <summary>
    /// A handle without a block gives null, while an allocated text of length 0 gives an empty
    /// string.
    /// </summary>
    public static explicit operator string?(MemString text) => text.Ptr == 0 ? null : text.ToString();

    public static explicit operator MemString(string? text) => text == null ? default : new(text);

    /// <summary>Appends to the left text and returns it. Don't use the left operand any more.</summary>
    public static MemString operator +(MemString left, string right)
    {
        left.Append(right);
        return left;
    }

    public static MemString operator +(MemString left, MemString right)
    {
        left.Append(right);
        return left;
    }

    public void Init(string text)
    {
        Dispose();
        this = new MemString(text);
    }

    public void Append(string text)
    {
        var start = Grow(Encoding.UTF8.GetByteCount(text));
        Encoding.UTF8.GetBytes(text, Room[start..]);
    }

    public void Append(ReadOnlySpan<byte> bytes)
    {
        // The bytes may be part of this text, which moves when it grows.
        var inside = bytes.Overlaps(Bytes, out var ahead) ? -ahead : -1;
        var start = Grow(bytes.Length);
        (inside < 0 ? bytes : Room.Slice(inside, bytes.Length)).CopyTo(Room[start..]);
    }

    public void Append(MemString text) => Append(text.Bytes);

    public void Clear() => Length = 0;

    public override readonly string ToString() => Encoding.UTF8.GetString(Bytes);

    public void Dispose()
    {
        NativeMemFFI.Free(Ptr);
        this = default;
    }

    /// <summary>
    /// Extends the text by this many bytes, which the caller must then write, and returns where
    /// they start. With length and capacity 5, adding 3 gives capacity 8 and returns 5.
    /// </summary>
    int Grow(int more)
    {
        var start = Length;
        // An int sum could wrap to a negative number and pass the checks below.
        var length = (long)start + more;
        if (length > int.MaxValue)
            throw new OutOfMemoryException(NativeMemFFI.Missing);
        if (length > Capacity)
            (Ptr, Capacity) = (NativeMemFFI.Realloc(Ptr, (int)length), (int)length);
        Length = (int)length;
        return start;
    }
}
