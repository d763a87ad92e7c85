using CitySim.Damage;
using Engine.Physics;

namespace CitySim.Crowd;

/// <summary>
/// Gives people near the player a solid body. Vehicles pass through it, because hits by vehicles are calculated separately.
/// </summary>
[UpdateIn<PhysicsSimGroup>]
public sealed class PedestrianBodySystem : BodySystem
{
    const float Height = 1.7f;

    protected override float Near => 9;

    protected override void OnCreate()
    {
        base.OnCreate();
        Require<Config<PedestrianSettingsConfig>>();
    }

    protected override Query FindOwners() => Query().All<NpcTypeComponent, LocalTransform, AliveTag>();

    protected override bool NeedsBody(Entity owner) => World.IsOn<AliveTag>(owner);

    protected override int KindOf(Entity owner) => 0;

    protected override CityBody Make(Entity owner, int kind)
    {
        var body = CityBody.Make("Npc", kind, "NpcCar", "Car");
        var capsule = body.Object.Add<CapsuleCollider>();
        capsule.Radius = World.Config<PedestrianSettingsConfig>().ColliderRadius * 0.8f;
        capsule.Height = Height;
        capsule.Center = new Vector3(0, Height / 2, 0);
        return body;
    }
}
