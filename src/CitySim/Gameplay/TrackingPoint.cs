namespace CitySim.Gameplay;

/// Goes with an entity, for a camera that shows it. Without one it stays where it is.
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
