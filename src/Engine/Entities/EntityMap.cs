namespace Engine.Entities;

/// Who stands for whom after a copy. Everybody else stands for himself.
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
