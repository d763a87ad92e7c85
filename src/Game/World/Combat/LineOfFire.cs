using CitySim.Damage;
using CitySim.Weapons;
using Engine.Physics;

namespace Veyra.World.Combat;

/// Finds what somebody who shoots there would hit: the same for bullets, the crosshair and blasts.
public static class LineOfFire
{
    /// Metres from a capsule within which the limbs are looked at.
    const float Near = 0.25f;

    static readonly int bodies = Layers.Mask("Npc", "Ped"), ownBody = Layers.Mask("Player");
    static readonly int walls = BulletHits.solid | Layers.Mask("Bricks", "SpawnLayer");
    static readonly Hit[] hits = new Hit[8];

    public static bool Find(Vector3 from, Vector3 to, Controller? shooter, out Met met, float radius = 0.02f)
    {
        met = new Met(float.PositiveInfinity, to);
        var way = to - from;
        var length = way.Length();
        if (length < 1e-4f)
            return false;
        var count = PhysicsWorld.Ray(from, way, hits, length, walls, TriggerRule.Ignore);
        foreach (ref readonly var hit in hits.AsSpan(0, count))
            if (hit.Distance / length < met.Share && hit.Collider.Object.GetInParents<CityBody>() == null && !IsOwnCar(shooter, hit.Collider))
                met = new Met(hit.Distance / length, hit.Point, Surface: hit);
        FindBody(from, way, length, shooter, radius, ref met);
        if (DefaultWorldUtils.DefaultWorld is { } world)
        {
            var reach = Math.Min(met.Share, 1);
            var found = world.System<BulletHitSystem>().Find(from, from + way * reach, FactionType.Player, out var share);
            if (!found.IsNone && share * reach < met.Share)
                met = new Met(share * reach, from + way * (share * reach), Streets: found);
        }
        return met.Share <= 1;
    }

    static void FindBody(Vector3 from, Vector3 way, float length, Controller? shooter, float radius, ref Met met)
    {
        var isOwn = shooter?.EntityType == EntityType.Player;
        var count = PhysicsWorld.SweepSphere(from, Near, way, hits, length, isOwn ? bodies : bodies | ownBody, TriggerRule.Include);
        for (var i = 0; i < count; i++)
            if (hits[i].Collider.Object.GetInParents<Controller>() is { } body && body != shooter
                && body.Object.GetOrAdd<BodyShape>().Meets(from, way, radius, out var share, out var part, out var bone) && share < met.Share)
                met = new Met(share, from + way * share, Body: body, Part: part, Bone: bone);
    }

    static bool IsOwnCar(Controller? shooter, Collider collider) =>
        shooter is PlayerController { InteractCompNew.DrivingComp: { IsDriving: true, DrivingVehicle: { } car } }
        && collider.Object.GetInParents<Vehicle>() == car;
}
