namespace Engine.Entities;

/// In a `Buffer<LinkedEntity>`: who is made, copied and destroyed together with the entity that carries the list.
public struct LinkedEntity(Entity entity) : IRemap
{
    public Entity Entity = entity;

    public void Remap(EntityMap map) => Entity = map[Entity];
}
