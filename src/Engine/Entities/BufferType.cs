using System.Runtime.InteropServices;

namespace Engine.Entities;

/// <summary>
/// Component type of buffers. When an entity leaves its row, the array of its list stays there, so that the next entity can reuse the
/// memory.
/// </summary>
sealed class BufferType<T> : ComponentType<Buffer<T>> where T : struct
{
    internal BufferType() { }

    internal override void Move(Array from, int fromRow, Array to, int toRow)
    {
        ref var old = ref Column(from)[fromRow];
        ref var place = ref Column(to)[toRow];
        (old, place) = (place, old);
        old.Clear();
    }

    internal override void Copy(Array from, int fromRow, Array to, int toRow) => Column(to)[toRow].CopyFrom(Column(from)[fromRow]);

    internal override void Write(BinaryWriter writer, Array column, int row)
    {
        writer.Write(Column(column)[row].Count);
        writer.Write(MemoryMarshal.AsBytes(Column(column)[row].Span));
    }

    internal override void Read(BinaryReader reader, Array column, int row)
    {
        T item = default;
        Column(column)[row].Clear();
        for (var left = reader.ReadInt32(); left > 0; left--)
        {
            reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(new Span<T>(ref item)));
            Column(column)[row].Add(item);
        }
    }

    internal override void Clear(Array column, int row) => Column(column)[row].Clear();
}
