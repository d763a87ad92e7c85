/*
 * Stores entities in parallel arrays, where one row index leads to the entity, its value in each
 * column and its bit for each enableable type. Rows 0 to Count - 1 are in use without gaps: AddRow
 * appends, and MoveLastRowTo takes the last row to fill a gap, possibly in another chunk of the
 * same archetype. Columns, Bits and Versions follow the order of the archetype's types.
 */
namespace Engine.Entities;

/// <summary>
/// Holds up to 128 entities of one archetype: an array for each type with values, and a bit per row for each type that can be disabled.
/// </summary>
sealed class Chunk
{
    internal const int Capacity = 128;
    const int FirstCapacity = 16;

    internal Chunk(Archetype archetype, int index)
    {
        Archetype = archetype;
        // Only the first chunk starts small, so an archetype with few entities needs little
        // memory. It grows from 16 to 32, 64 and 128 rows.
        var rows = index == 0 ? FirstCapacity : Capacity;
        Entities = new Entity[rows];
        Columns = Array.ConvertAll(archetype.Types, type => type.HasColumn ? type.NewColumn(rows) : null);
        Bits = new UInt128[Columns.Length];
        Versions = new uint[Columns.Length];
    }

    internal Archetype Archetype { get; }

    internal int Count { get; private set; }

    internal Entity[] Entities { get; private set; }

    internal Array?[] Columns { get; }

    internal UInt128[] Bits { get; }

    /// <summary>World version at which each column was last written.</summary>
    internal uint[] Versions { get; }

    /// <summary>
    /// With 3 rows this gives binary 111. A full chunk needs its own case, because shifting a
    /// UInt128 by 128 shifts by 0 and the mask would be empty.
    /// </summary>
    internal UInt128 AllRows => Count == Capacity ? UInt128.MaxValue : (UInt128.One << Count) - 1;

    internal int AddRow(Entity entity)
    {
        if (Count == Entities.Length)
            Grow();
        Entities[Count] = entity;
        return Count++;
    }

    internal void SetBit(int column, int row, bool on)
    {
        var bit = UInt128.One << row;
        Bits[column] = on ? Bits[column] | bit : Bits[column] & ~bit;
    }

    internal bool GetBit(int column, int row) => (Bits[column] >> row & 1) != 0;

    internal void Touch(uint version) => Versions.AsSpan().Fill(version);

    /// <summary>
    /// Count drops first, so last is the row that goes away. If that is the removed row itself, its
    /// values are only cleared and no entity moves.
    /// </summary>
    internal Entity MoveLastRowTo(Chunk other, int row, uint version)
    {
        var last = --Count;
        var types = Archetype.Types;
        var isSame = other == this && row == last;
        for (var i = 0; i < types.Length; i++)
        {
            if (Columns[i] is { } column)
                if (isSame)
                    types[i].Clear(column, row);
                else
                    types[i].Move(column, last, other.Columns[i]!, row);
            if (types[i].IsEnableable)
                other.SetBit(i, row, GetBit(i, last));
        }
        if (isSame)
            return Entity.None;
        // Another entity now occupies the row, so all columns of the receiving chunk count as
        // written.
        other.Touch(version);
        return other.Entities[row] = Entities[last];
    }

    void Grow()
    {
        var rows = Math.Min(Capacity, Entities.Length * 2);
        for (var i = 0; i < Columns.Length; i++)
        {
            if (Columns[i] is not { } old)
                continue;
            Columns[i] = Archetype.Types[i].NewColumn(rows);
            Array.Copy(old, Columns[i]!, Count);
        }
        var entities = Entities;
        Array.Resize(ref entities, rows);
        Entities = entities;
    }
}
