namespace CitySim.Gameplay;

/// <summary>Follows an entity, so that a camera can show it. Stays in place if the entity no longer exists.</summary>
public sealed class TrackingPoint : Behaviour
{
    EntityWorld? world;
    Entity target;

    public void SetEntity(EntityWorld city, Entity entity) => (world, target) = (city, entity);

    protected override void LateUpdate()
    {
        if (world != null && world.TryRead<LocalTransform>(target, out var place))
            Transform.SetPose(place.Position, place.Rotation);
    }
}
