using System.Runtime.CompilerServices;

namespace Core.Memory;

/// <summary>
/// Writes serialised records to native memory. The last byte of the buffer always stays free. It doesn't free the buffer.
/// </summary>
public sealed unsafe class ProtoWriter(nint ptr, int capacity)
{
    public ProtoWriter(int capacity) : this(NativeMemFFI.Alloc(capacity), capacity)
    {
    }

    /// <summary>Number of bytes written so far.</summary>
    public int Length { get; private set; }

    public nint Ptr => ptr;

    public void Reset() => Length = 0;

    public void WriteVarInt(ulong value)
    {
        var bytes = stackalloc byte[10];
        var count = 0;
        for (; value > 0x7F; value >>= 7)
            bytes[count++] = (byte)(value | 0x80);
        bytes[count++] = (byte)value;
        Add((nint)bytes, count);
    }

    public void Write(int value) => WriteVarInt((ulong)value);

    public void Write(long value) => WriteVarInt((ulong)value);

    public void WriteUInt(uint value) => WriteVarInt(value);

    public void WriteULong(ulong value) => WriteVarInt(value);

    /// <summary>Writes a signed number so that small positive and negative numbers are both short.</summary>
    public void WriteSInt(long value) => WriteVarInt((ulong)(value << 1 ^ value >> 63));

    public void Write(bool value) => Put(value ? (byte)1 : (byte)0);

    public void Write(byte value) => Put(value);

    public void Write(float value) => Put(value);

    public void Write(double value) => Put(value);

    public void Write(MemString value)
    {
        WriteVarInt((ulong)value.Length);
        Add(value.Ptr, value.Length);
    }

    void Put<T>(T value) where T : unmanaged => Add((nint)(&value), sizeof(T));

    void Add(nint bytes, int count)
    {
        if (Length + (long)count >= capacity)
            throw new OutOfMemoryException(ProtoReader.Full);
        Unsafe.CopyBlockUnaligned((void*)(ptr + Length), (void*)bytes, (uint)count);
        Length += count;
    }
}
