using Engine.Physics;

namespace Veyra.World.Vehicles;

/// <summary>Finds a place for a character who gets out where there is no room beside the door.</summary>
public sealed class VehicleMemberRescueTransferPointComp : VehicleComp
{
    static readonly int ground = Layers.Mask("Grounds", "SmallBuildings", "Default", "Bricks");
    static readonly Collider[] found = new Collider[16];
    static readonly Hit[] hits = new Hit[8];

    Transform[] transferPoints = [];

    /// <summary>Returns the first free place that has ground below and can be reached from the vehicle; null if none.</summary>
    public Transform? GetTransferPoint() => Array.Find(transferPoints, IsFree);

    /// <summary>Returns the nearest land beside a boat; null if there is none within reach.</summary>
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
        // The capsule starts above the ground, so that kerbs are ignored.
        var count = PhysicsWorld.Overlap(new Capsule(0.3f, 1.4f), place + new Vector3(0, 1.1f, 0), found, solid, TriggerRule.Ignore);
        if (count > 0 || !PhysicsWorld.Ray(place + new Vector3(0, 0.5f, 0), -Vector3.UnitY, out _, 1, ground, TriggerRule.Ignore))
            return false;
        var way = OwnerVehicle.Transform.Position + new Vector3(0, 0.5f, 0) - place;
        count = PhysicsWorld.Ray(place, Vector3.Normalize(way), hits, way.Length(), solid & ~Layers.Mask("Player"),
            TriggerRule.Ignore);
        // Only the first hit counts, unless it is the vehicle itself.
        return count == 0 || ReferenceEquals(hits[0].Collider.Object.GetInParents<Vehicle>(), OwnerVehicle);
    }
}
