/*
 * Implements storage operations for components of type T on columns that callers know only as
 * Array. Chunks create columns here and move or clear single rows, while BufferType overrides what
 * lists need to do differently.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine.Entities;

class ComponentType<T> : ComponentType where T : struct, IComponent
{
    readonly Remapping<T>.Remapper? remap = Remapping<T>.Call;

    internal ComponentType() : base(typeof(T)) { }

    internal sealed override Array NewColumn(int rows) => new T[rows];

    internal override void Move(Array from, int fromRow, Array to, int toRow)
    {
        ref var old = ref Column(from)[fromRow];
        Column(to)[toRow] = old;
        // Drops references from the old row so that the garbage collector can free their objects.
        // Other values may stay, as the next move overwrites them.
        if (RuntimeHelpers.IsReferenceOrContainsReferences<T>())
            old = default;
    }

    internal override void Copy(Array from, int fromRow, Array to, int toRow) => Column(to)[toRow] = Column(from)[fromRow];

    internal override void Clear(Array column, int row) => Column(column)[row] = default;

    internal sealed override void Remap(Array column, int row, EntityMap map) => remap?.Invoke(ref Column(column)[row], map);

    internal sealed override ISharedValues NewSharedValues() => new SharedValues<T>();

    internal override void Write(BinaryWriter writer, Array column, int row)
    {
        // Types with references must implement ISaved, because AsBytes throws for them. Read makes
        // the same choice, so both agree on the format.
        if (Column(column)[row] is ISaved saved)
            saved.Write(writer);
        else
            writer.Write(MemoryMarshal.AsBytes(Column(column).AsSpan(row, 1)));
    }

    internal override void Read(BinaryReader reader, Array column, int row)
    {
        if (default(T) is not ISaved saved)
        {
            reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(Column(column).AsSpan(row, 1)));
            return;
        }
        // Fills the boxed default value, which is then unboxed into the row.
        saved.Read(reader);
        Column(column)[row] = (T)saved;
    }

    /// <summary>
    /// The cast is unchecked, so the array must really be a T[].
    /// </summary>
    internal static T[] Column(Array column) => Unsafe.As<T[]>(column);
}
