namespace Engine.Entities;

/// <summary>
/// Stores all entities that have the same component types and the same shared values. Only the last chunk in use has free rows.
/// </summary>
sealed class Archetype
{
    readonly short[] columnOf;
    readonly List<Chunk> chunks = [];

    /// <summary>
    /// Creates an archetype. <paramref name="types"/> are sorted by id. <paramref name="shared"/> has the index of the value for each
    /// shared type, and 0 for the others.
    /// </summary>
    internal Archetype(ComponentType[] types, int[] shared)
    {
        Types = types;
        Shared = shared;
        columnOf = new short[types.Length == 0 ? 0 : types[^1].Id + 1];
        Array.Fill(columnOf, (short)-1);
        for (var i = 0; i < types.Length; i++)
            columnOf[types[i].Id] = (short)i;
        IsTemplate = Find(ComponentType.Of<TemplateTag>()) >= 0;
    }

    internal ComponentType[] Types { get; }

    internal int[] Shared { get; }

    internal bool IsTemplate { get; }

    internal int Count { get; private set; }

    /// <summary>Number of chunks in use. Empty chunks are kept for later.</summary>
    internal int ChunkCount => (Count + Chunk.Capacity - 1) / Chunk.Capacity;

    internal Dictionary<(ComponentType Type, int Shared), Archetype> WithMore { get; } = [];

    internal Dictionary<ComponentType, Archetype> WithLess { get; } = [];

    /// <summary>Archetype of the copies of these entities, without the template tag and without cleanup components.</summary>
    internal Archetype? Instances { get; set; }

    internal Chunk this[int index] => chunks[index];

    /// <summary>Returns the index of the type in <see cref="Types"/>, or -1.</summary>
    internal int Find(ComponentType type) => (uint)type.Id < (uint)columnOf.Length ? columnOf[type.Id] : -1;

    internal Chunk AddRow(Entity entity, out int row)
    {
        var index = Count / Chunk.Capacity;
        if (index == chunks.Count)
            chunks.Add(new Chunk(this, index));
        Count++;
        row = chunks[index].AddRow(entity);
        return chunks[index];
    }

    /// <summary>Removes a row and fills the gap with the last row of the archetype. Returns the entity that was moved, or none.</summary>
    internal Entity RemoveRow(Chunk chunk, int row, uint version)
    {
        var last = chunks[ChunkCount - 1];
        Count--;
        return last.MoveLastRowTo(chunk, row, version);
    }
}
