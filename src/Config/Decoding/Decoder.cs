/*
 * Walks a byte array from front to back and turns it into numbers, texts, vectors, lists and maps.
 * Each read ends up in Take, which checks the bounds and moves nowIndex, so the calls must come in
 * the order in which the fields were written. ReadList and ReadMap read a count, then call the
 * given function with this same decoder for each element. Set data before the first read.
 */
using System.Buffers.Binary;
using System.Numerics;
using System.Text;

namespace Veyra.Config;

/// <summary>
/// Reads the fields of a table file. Numbers are little-endian; lists and texts begin with their length. Reading past the end throws <see
/// cref="EndOfStreamException"/> and leaves nowIndex unchanged.
/// </summary>
public sealed class Decoder
{
    public byte[] data = null!;

    /// <summary>
    /// Offset of the next unread byte. It equals data.Length once everything is read, which is how
    /// HasMore finds the end.
    /// </summary>
    public int nowIndex;

    public bool HasMore => nowIndex < data.Length;

    public int ReadInt() => BinaryPrimitives.ReadInt32LittleEndian(Take(4));

    public uint ReadUint() => BinaryPrimitives.ReadUInt32LittleEndian(Take(4));

    public long ReadLong() => BinaryPrimitives.ReadInt64LittleEndian(Take(8));

    public ulong ReadUlong() => BinaryPrimitives.ReadUInt64LittleEndian(Take(8));

    public float ReadFloat() => BinaryPrimitives.ReadSingleLittleEndian(Take(4));

    public double ReadDouble() => BinaryPrimitives.ReadDoubleLittleEndian(Take(8));

    public bool ReadBool() => Take(1)[0] != 0;

    /// <summary>
    /// The length counts UTF-8 bytes, not characters: 2, 0, 0, 0, 72, 105 gives "Hi" and moves
    /// nowIndex by 6. A length of zero or less gives an empty text and consumes only the length.
    /// </summary>
    public string ReadString()
    {
        var count = ReadInt();
        return count <= 0 ? "" : Encoding.UTF8.GetString(Take(count));
    }

    /// <summary>
    /// C# evaluates arguments from left to right, so x is read before y. The initializers of the
    /// integer vectors below keep their written order too, so reordering them would swap
    /// components.
    /// </summary>
    public Vector2 ReadVector2() => new(ReadFloat(), ReadFloat());

    public Vector3 ReadVector3() => new(ReadFloat(), ReadFloat(), ReadFloat());

    public Vector4 ReadVector4() => new(ReadFloat(), ReadFloat(), ReadFloat(), ReadFloat());

    public IVector2 ReadIVector2() => new() { x = ReadInt(), y = ReadInt() };

    public IVector3 ReadIVector3() => new() { x = ReadInt(), y = ReadInt(), z = ReadInt() };

    public IVector4 ReadIVector4() => new() { x = ReadInt(), y = ReadInt(), z = ReadInt(), w = ReadInt() };

    public DayTime ReadDayTime() => new() { hour = ReadInt(), minute = ReadInt(), second = ReadInt() };

    public Dictionary<int, int> ReadMapIntInt() => ReadMap(static decoder => decoder.ReadInt());

    public Dictionary<int, float> ReadMapIntFloat() => ReadMap(static decoder => decoder.ReadFloat());

    public List<int> ReadListInt() => ReadList(static decoder => decoder.ReadInt());

    public List<string> ReadListString() => ReadList(static decoder => decoder.ReadString());

    public List<Vector2> ReadListVector2() => ReadList(static decoder => decoder.ReadVector2());

    public List<Vector3> ReadListVector3() => ReadList(static decoder => decoder.ReadVector3());

    public List<Vector4> ReadListVector4() => ReadList(static decoder => decoder.ReadVector4());

    public List<IVector2> ReadListIVector2() => ReadList(static decoder => decoder.ReadIVector2());

    public List<IVector3> ReadListIVector3() => ReadList(static decoder => decoder.ReadIVector3());

    public List<IVector4> ReadListIVector4() => ReadList(static decoder => decoder.ReadIVector4());

    public List<DayTime> ReadListDayTime() => ReadList(static decoder => decoder.ReadDayTime());

    public List<T> ReadList<T>(Func<Decoder, T> readElement)
    {
        var count = ReadInt();
        // ReadInt has already moved on by four bytes, so the message subtracts them to point at
        // the count itself.
        if (count < 0)
            throw new InvalidDataException($"A list at byte {nowIndex - 4} has the count {count}.");
        // Each element takes at least one byte, so a wrong count can't reserve more memory than the file could fill.
        var list = new List<T>(Math.Min(count, data.Length - nowIndex));
        for (var i = 0; i < count; i++)
            list.Add(readElement(this));
        return list;
    }

    /// <summary>Reads a map. A negative count gives an empty map; a repeated key throws.</summary>
    public Dictionary<int, T> ReadMap<T>(Func<Decoder, T> readValue)
    {
        var count = ReadInt();
        // Each entry has a key of four bytes, so with 40 bytes left at most 10 places are
        // reserved, whatever the count says. A negative count is clamped to 0, and the loop then
        // doesn't run.
        var map = new Dictionary<int, T>(Math.Clamp(count, 0, (data.Length - nowIndex) / 4));
        for (var i = 0; i < count; i++)
            map.Add(ReadInt(), readValue(this));
        return map;
    }

    ReadOnlySpan<byte> Take(int count)
    {
        // Subtracting instead of adding count to nowIndex keeps a huge count from overflowing and
        // passing the check.
        if (count > data.Length - nowIndex)
            throw new EndOfStreamException($"{count} bytes wanted at byte {nowIndex}, {data.Length - nowIndex} left.");
        // The span points into data without a copy; callers convert it at once.
        var bytes = data.AsSpan(nowIndex, count);
        nowIndex += count;
        return bytes;
    }
}
