using CitySim.Traffic.Collisions;
using Engine.Physics;

namespace CitySim.Traffic;

/// Makes cars near the player solid.
[UpdateIn<PhysicsSimGroup>]
public sealed class TrafficBodySystem : BodySystem
{
    /// Kerbs are lower than this, so a car drives over them.
    const float Clearance = 0.2f;

    protected override float Near => 28;

    protected override Query FindOwners() => Query().All<TrafficTag, LocalTransform, InViewOfCameraTag>();

    protected override int KindOf(Entity owner) => World.Read<CarModelComponent>(owner).Value;

    protected override CityBody Make(Entity owner, int kind)
    {
        var body = CityBody.Make("NpcCar", kind);
        var bounds = World.Read<BoundsComponent>(owner);
        var box = body.Object.Add<BoxCollider>();
        box.Center = bounds.Center + new Vector3(0, Clearance / 2, 0);
        box.Size = bounds.Extents * 2 - new Vector3(0, Clearance, 0);
        body.Object.Add<CarContacts>();
        return body;
    }
}
