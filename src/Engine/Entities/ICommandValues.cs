namespace Engine.Entities;

/// <summary>Stores the values of recorded commands by type, which avoids boxing.</summary>
interface ICommandValues
{
    void Play(EntityWorld world, Entity entity, int index, EntityMap made);

    void Clear();
}
