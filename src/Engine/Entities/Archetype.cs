namespace Engine.Entities;

/// All entities with the same types of components and the same shared values. Only the last chunk in use has free rows.
sealed class Archetype
{
    readonly short[] columnOf;
    readonly List<Chunk> chunks = [];

    /// `types` are sorted by id; `shared` has the number of the value for each shared type, else 0.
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

    /// Chunks that have a row; others are kept for later.
    internal int ChunkCount => (Count + Chunk.Capacity - 1) / Chunk.Capacity;

    internal Dictionary<(ComponentType Type, int Shared), Archetype> WithMore { get; } = [];

    internal Dictionary<ComponentType, Archetype> WithLess { get; } = [];

    /// Where copies of its entities live: without the mark of a template and what is left to clean up.
    internal Archetype? Instances { get; set; }

    internal Chunk this[int index] => chunks[index];

    /// Where in Types, or -1.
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

    /// Fills the gap with the last row of all. Gives who moved, or none.
    internal Entity RemoveRow(Chunk chunk, int row, uint version)
    {
        var last = chunks[ChunkCount - 1];
        Count--;
        return last.MoveLastRowTo(chunk, row, version);
    }
}
