namespace Engine.Entities;

/// <summary>Access to the components of single entities. Parallel jobs may only read here and write through their own rows.</summary>
public partial class EntityWorld
{
    public bool Has<T>(Entity entity) where T : struct, IComponent =>
        Exists(entity) && slots[entity.Index].Chunk!.Archetype.Find(ComponentType.Of<T>()) >= 0;

    /// <summary>Returns the component. Throws if the entity doesn't have it.</summary>
    public ref readonly T Read<T>(Entity entity) where T : struct, IComponent
    {
        var slot = Place(entity);
        return ref ComponentType<T>.Column(slot.Chunk!.Columns[Column<T>(slot.Chunk, entity)]!)[slot.Row];
    }

    public bool TryRead<T>(Entity entity, out T value) where T : struct, IComponent
    {
        var has = Has<T>(entity);
        value = has ? Read<T>(entity) : default;
        return has;
    }

    /// <summary>
    /// Returns the component for writing. Throws if the entity doesn't have it. The reference is valid until an entity is created,
    /// destroyed or changes its component types.
    /// </summary>
    public ref T Write<T>(Entity entity) where T : struct, IComponent
    {
        CheckAlone();
        var slot = Place(entity);
        var column = Column<T>(slot.Chunk!, entity);
        slot.Chunk!.Versions[column] = Version;
        return ref ComponentType<T>.Column(slot.Chunk.Columns[column]!)[slot.Row];
    }

    /// <summary>Returns true if the entity has the component and it is enabled.</summary>
    public bool IsOn<T>(Entity entity) where T : struct, IComponent
    {
        if (!Exists(entity))
            return false;
        var slot = slots[entity.Index];
        var column = slot.Chunk!.Archetype.Find(ComponentType.Of<T>());
        return column >= 0 && (!ComponentType.Of<T>().IsEnableable || slot.Chunk.GetBit(column, slot.Row));
    }

    public void Switch<T>(Entity entity, bool on) where T : struct, IEnableable
    {
        CheckAlone();
        var slot = Place(entity);
        var column = Column<T>(slot.Chunk!, entity);
        slot.Chunk!.SetBit(column, slot.Row, on);
        slot.Chunk.Versions[column] = Version;
    }

    public T Shared<T>(Entity entity) where T : struct, IShared
    {
        var slot = Place(entity);
        return SharedOf<T>()[slot.Chunk!.Archetype.Shared[Column<T>(slot.Chunk, entity)]];
    }

    Slot Place(Entity entity) => Exists(entity) ? slots[entity.Index]
        : throw new InvalidOperationException($"Entity {entity} doesn't exist.");

    static int Column<T>(Chunk chunk, Entity entity) where T : struct, IComponent
    {
        var column = chunk.Archetype.Find(ComponentType.Of<T>());
        return column >= 0 ? column : throw new InvalidOperationException($"Entity {entity} has no {typeof(T).Name}.");
    }

    void CheckAlone()
    {
        if (IsParallel)
            throw new InvalidOperationException("Parallel jobs may only write through their own rows.");
    }
}
