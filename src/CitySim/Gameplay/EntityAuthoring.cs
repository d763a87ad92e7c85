namespace CitySim.Gameplay;

/// <summary>Component that gives its object an entity in the simulated city, for as long as the object exists.</summary>
public abstract class EntityAuthoring : Behaviour
{
    EntityWorld? world;
    Entity entity;

    /// <summary>Whether the city still exists but has removed the entity.</summary>
    protected bool IsRemoved => DefaultWorldUtils.Holds(world) && !world.Exists(entity);

    /// <summary>Adds the components of the new entity, which has the place and rotation of the object.</summary>
    protected abstract void Bake(EntityWorld city, Entity made);

    /// <summary>The city may be loaded later than the object.</summary>
    protected override void Update()
    {
        if (DefaultWorldUtils.Holds(world) || DefaultWorldUtils.DefaultWorld is not { } city)
            return;
        world = city;
        entity = world.Create();
        world.Add(entity, new LocalTransform(Transform.Position, Transform.Rotation));
        Bake(world, entity);
    }

    protected override void OnDestroy()
    {
        if (DefaultWorldUtils.Holds(world) && world.Exists(entity))
            world.Destroy(entity);
    }
}
