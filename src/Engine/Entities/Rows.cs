namespace Engine.Entities;

/// <summary>
/// The rows of one chunk that match a query: <c>foreach (var i in rows)</c>. The selection is fixed when the chunk is reached. Disabling a
/// component inside the loop doesn't change it.
/// </summary>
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

    /// <summary>Returns the components for writing. This marks them as changed, so call it only when there is something to write.</summary>
    public Span<T> Write<T>() where T : struct, IComponent
    {
        var column = Column<T>();
        chunk.Versions[column] = world.Version;
        return ComponentType<T>.Column(chunk.Columns[column]!);
    }

    /// <summary>Returns true if the entity has the component and it is enabled.</summary>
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
