namespace Engine.Entities;

/// Rows of one chunk that fit a query, as they were when the job or loop came to them: `foreach (var i in rows)`.
/// Switching a component off on the way changes nothing about who is still to come.
public readonly ref struct Rows
{
    readonly EntityWorld world;
    readonly Chunk chunk;
    readonly UInt128 rows;

    internal Rows(EntityWorld world, Chunk chunk, UInt128 rows)
    {
        this.world = world;
        this.chunk = chunk;
        this.rows = rows;
    }

    public ReadOnlySpan<Entity> Entities => chunk.Entities;

    public int Count => (int)UInt128.PopCount(rows);

    public bool Has<T>() where T : struct, IComponent => chunk.Archetype.Find(ComponentType.Of<T>()) >= 0;

    public ReadOnlySpan<T> Read<T>() where T : struct, IComponent => ComponentType<T>.Column(chunk.Columns[Column<T>()]!);

    /// Counts as a change, written to or not: take it only when there is something to write.
    public Span<T> Write<T>() where T : struct, IComponent
    {
        var column = Column<T>();
        chunk.Versions[column] = world.Version;
        return ComponentType<T>.Column(chunk.Columns[column]!);
    }

    /// It has the component, and that is on.
    public bool IsOn<T>(int row) where T : struct, IComponent
    {
        var column = chunk.Archetype.Find(ComponentType.Of<T>());
        return column >= 0 && (!ComponentType.Of<T>().IsEnableable || chunk.GetBit(column, row));
    }

    public void Switch<T>(int row, bool on) where T : struct, IEnableable
    {
        var column = Column<T>();
        if (chunk.GetBit(column, row) == on)
            return;
        chunk.SetBit(column, row, on);
        chunk.Versions[column] = world.Version;
    }

    public T Shared<T>() where T : struct, IShared => world.SharedOf<T>()[chunk.Archetype.Shared[Column<T>()]];

    public RowEnumerator GetEnumerator() => new(rows);

    int Column<T>() where T : struct, IComponent
    {
        var column = chunk.Archetype.Find(ComponentType.Of<T>());
        return column >= 0 ? column : throw new InvalidOperationException($"These rows have no {typeof(T).Name}.");
    }
}
