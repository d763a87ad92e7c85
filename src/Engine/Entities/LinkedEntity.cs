namespace Engine.Entities;

/// <summary>
/// An item of a <c>Buffer&lt;LinkedEntity&gt;</c>. The linked entities are copied and destroyed together with the entity that has the
/// buffer.
/// </summary>
public struct LinkedEntity(Entity entity) : IRemap
{
    public Entity Entity = entity;

    public void Remap(EntityMap map) => Entity = map[Entity];
}
