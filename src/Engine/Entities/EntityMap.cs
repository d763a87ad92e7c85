namespace Engine.Entities;

/// <summary>Maps entities to their copies. Entities without a copy map to themselves.</summary>
public sealed class EntityMap
{
    readonly Dictionary<Entity, Entity> copies = [];

    internal bool IsEmpty => copies.Count == 0;

    public Entity this[Entity entity]
    {
        get => copies.GetValueOrDefault(entity, entity);
        internal set => copies[entity] = value;
    }

    internal void Clear() => copies.Clear();
}
