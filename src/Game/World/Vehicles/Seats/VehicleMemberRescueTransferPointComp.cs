using Engine.Physics;

namespace Veyra.World.Vehicles;

/// Where somebody can stand who gets off and finds no room beside the door.
public sealed class VehicleMemberRescueTransferPointComp : VehicleComp
{
    static readonly int ground = Layers.Mask("Grounds", "SmallBuildings", "Default", "Bricks");
    static readonly Collider[] found = new Collider[16];
    static readonly Hit[] hits = new Hit[8];

    Transform[] transferPoints = [];

    /// The first that is free, has ground below it and can be reached from the vehicle.
    public Transform? GetTransferPoint() => Array.Find(transferPoints, IsFree);

    /// Land beside a boat, the nearest to who wants to get off; null far out.
    public Vector3? FindShore(Vector3 from)
    {
        const float above = 4, below = 8, nearest = 1.6f, farthest = 4.6f, step = 0.5f, aboveWater = 0.3f;
        const int ways = 16;
        for (var away = nearest; away <= farthest; away += step)
            for (var i = 0; i < ways; i++)
            {
                var (sin, cos) = MathF.SinCos(MathF.Tau * i / ways);
                var place = from + new Vector3(sin * away, above, cos * away);
                if (PhysicsWorld.Ray(place, -Vector3.UnitY, out var hit, below, ground, TriggerRule.Ignore, OwnerVehicle.rb)
                    && hit.Normal.Y > 0.8f && WaterDetectionComp.DepthAt(hit.Point - Vector3.UnitY * aboveWater) <= 0
                    && PhysicsWorld.Overlap(new Capsule(0.3f, 1.4f), hit.Point + new Vector3(0, 1.1f, 0), found,
                        Layers.CollidingWith(Layers.Find("Player")), TriggerRule.Ignore) == 0)
                    return hit.Point;
            }
        return null;
    }

    protected override void OnAdd(ICompOwner owner)
    {
        base.OnAdd(owner);
        transferPoints = [.. OwnerVehicle.Transform.Find("Teleportpoints")?.Children ?? []];
    }

    protected override void OnClear()
    {
        transferPoints = [];
        base.OnClear();
    }

    bool IsFree(Transform point)
    {
        var place = point.Position;
        var solid = Layers.CollidingWith(Layers.Find("Player"));
        // What he stands on, and a kerb beside it, leave him room.
        var count = PhysicsWorld.Overlap(new Capsule(0.3f, 1.4f), place + new Vector3(0, 1.1f, 0), found, solid, TriggerRule.Ignore);
        if (count > 0 || !PhysicsWorld.Ray(place + new Vector3(0, 0.5f, 0), -Vector3.UnitY, out _, 1, ground, TriggerRule.Ignore))
            return false;
        var way = OwnerVehicle.Transform.Position + new Vector3(0, 0.5f, 0) - place;
        count = PhysicsWorld.Ray(place, Vector3.Normalize(way), hits, way.Length(), solid & ~Layers.Mask("Player"),
            TriggerRule.Ignore);
        // The nearest one stands between them, unless it is the vehicle.
        return count == 0 || ReferenceEquals(hits[0].Collider.Object.GetInParents<Vehicle>(), OwnerVehicle);
    }
}
