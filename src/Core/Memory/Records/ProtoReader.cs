using System.Runtime.CompilerServices;

namespace Core.Memory;

/// <summary>
/// Reads serialised records from native memory, up to the length given to <see cref="Reset"/>. It doesn't free the buffer.
/// </summary>
public sealed unsafe class ProtoReader(nint ptr, int capacity)
{
    internal const string Full = "Out of memory";

    /// <summary>Greatest nesting depth of records.</summary>
    const int Deepest = 64;

    int offset, length;

    public ProtoReader(int capacity) : this(NativeMemFFI.Alloc(capacity), capacity)
    {
    }

    public nint Ptr => ptr;

    public int Capacity => capacity;

    public bool IsEnd => offset >= length;

    /// <summary>Starts again at the beginning of the buffer, to which the caller has written this many bytes.</summary>
    public void Reset(int length)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan((uint)length, (uint)capacity, nameof(length));
        (offset, this.length) = (0, length);
    }

    public byte ReadByte() => Read<byte>();

    public short ReadShort() => Read<short>();

    public uint ReadFixed32() => Read<uint>();

    public ulong ReadFixed64() => Read<ulong>();

    public float ReadFloat() => Read<float>();

    public double ReadDouble() => Read<double>();

    public ulong ReadVarULong()
    {
        var value = 0UL;
        for (var shift = 0; ; shift += 7)
        {
            var part = ReadByte();
            value |= (part & 0x7FUL) << shift;
            if (part < 0x80 || shift == 63)
                return value;
        }
    }

    public int ReadInt() => (int)ReadVarULong();

    public uint ReadUInt() => (uint)ReadVarULong();

    public long ReadLong() => (long)ReadVarULong();

    /// <summary>Reads a number written by <see cref="ProtoWriter.WriteSInt"/>.</summary>
    public long ReadSInt()
    {
        var value = ReadVarULong();
        return (long)(value >> 1) ^ -(long)(value & 1);
    }

    /// <summary>Returns a text that refers to this buffer. Don't free it, and don't use it after the buffer was freed.</summary>
    public MemString ReadString()
    {
        var size = ReadSize();
        return new MemString(ReadRaw(size), size);
    }

    /// <summary>Returns the address of the next bytes and skips them.</summary>
    public nint ReadRaw(int length)
    {
        if (length < 0 || length > this.length - offset)
            throw new OutOfMemoryException(Full);
        offset += length;
        return ptr + offset - length;
    }

    public void Move(int offset)
    {
        if (IsEnd || this.offset + (long)offset is < 0 or > int.MaxValue)
            throw new OutOfMemoryException(Full);
        this.offset += offset;
    }

    public void SkipField(WireType wireType) => Skip(wireType, 0);

    /// <summary>Reads a length and throws if fewer bytes are left.</summary>
    internal int ReadSize() =>
        ReadVarULong() is var size && size <= (ulong)(length - offset) ? (int)size : throw new OutOfMemoryException(Full);

    void Skip(WireType type, int depth)
    {
        if (depth > Deepest)
            throw new OutOfMemoryException(Full);
        switch (type)
        {
            case WireType.Varint:
                ReadVarULong();
                break;
            case WireType.Fixed32 or WireType.Fixed64 or WireType.Fixed96 or WireType.Fixed128:
                ReadRaw(type == WireType.Fixed32 ? 4 : type == WireType.Fixed64 ? 8 : type == WireType.Fixed96 ? 12 : 16);
                break;
            case WireType.Message:
                while (KindOf(ReadVarULong()) is var kind && kind != WireType.EndGroup)
                    Skip(kind, depth + 1);
                break;
            case WireType.List:
                var head = ReadVarULong();
                // Each element takes at least one byte, so a larger count is invalid.
                if (head >> 3 > (ulong)(length - offset) || KindOf(head) == WireType.EndGroup && head >> 3 > 0)
                    throw new OutOfMemoryException(Full);
                for (var left = head >> 3; left > 0; left--)
                    Skip(KindOf(head), depth + 1);
                break;
        }
    }

    static WireType KindOf(ulong tag) => (WireType)(tag & 7);

    T Read<T>() where T : unmanaged => Unsafe.ReadUnaligned<T>((void*)ReadRaw(sizeof(T)));
}
