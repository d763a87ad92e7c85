/*
 * Stores an array as an int count followed by its raw bytes, without type or field names. Reads
 * must therefore follow the order and element types of the writes, and changing a struct's fields
 * changes the format.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace CitySim.Roads;

/// <summary>Reads and writes arrays of plain values in their memory layout.</summary>
static class SavedArrays
{
    internal static void WriteAll<T>(this BinaryWriter writer, T[] items) where T : struct
    {
        writer.Write(items.Length);
        writer.Write(MemoryMarshal.AsBytes(items.AsSpan()));
    }

    internal static T[] ReadAll<T>(this BinaryReader reader) where T : struct
    {
        var count = reader.ReadInt32();
        var left = reader.BaseStream.Length - reader.BaseStream.Position;
        // Checked before the allocation, so that a damaged count can't request a huge array. The
        // product is a long to avoid overflow: 10 floats need 40 bytes left. The stream must be
        // seekable.
        if (count < 0 || count * (long)Unsafe.SizeOf<T>() > left)
            throw new InvalidDataException("The road data is damaged.");
        var items = new T[count];
        reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(items.AsSpan()));
        return items;
    }
}
