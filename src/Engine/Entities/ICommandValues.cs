namespace Engine.Entities;

/// What recorded commands carry, by type, so that nothing is boxed.
interface ICommandValues
{
    void Play(EntityWorld world, Entity entity, int index, EntityMap made);

    void Clear();
}
