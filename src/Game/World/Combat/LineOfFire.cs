using CitySim.Damage;
using CitySim.Weapons;
using Engine.Physics;
using Veyra.Protocol;

namespace Veyra.World.Combat;

/// <summary>Finds the first target on a line. Used for bullets, thrown items and the crosshair.</summary>
public static class LineOfFire
{
    /// <summary>Maximum distance in metres of a limb from the body's centre.</summary>
    const float Reach = 1.4f;

    /// <summary>Distance in metres that a bullet flies inside a car.</summary>
    const float Cabin = 2.5f;

    internal static readonly int walls = BulletHits.solid | Layers.Mask("Bricks", "SpawnLayer");
    static readonly Hit[] hits = new Hit[8];

    /// <summary>
    /// Finds the first target between two points. <paramref name="radius"/> is that of the projectile, and <paramref name="solid"/> the
    /// mask of the layers that stop it; 0 for the usual ones.
    /// </summary>
    public static bool Find(Vector3 from, Vector3 to, Controller? shooter, out Met met, float radius = 0.02f, int solid = 0)
    {
        met = new Met(float.PositiveInfinity, to);
        var way = to - from;
        var length = way.Length();
        if (length < 1e-4f)
            return false;
        var count = PhysicsWorld.Ray(from, way, hits, length, solid == 0 ? walls : solid, TriggerRule.Ignore);
        foreach (ref readonly var hit in hits.AsSpan(0, count))
            if (hit.Distance / length < met.Share && hit.Collider.Object.GetInParents<CityBody>() == null
                && !IsOwnCar(shooter, hit.Collider))
                met = new Met(hit.Distance / length, hit.Point, Surface: hit);
        FindBody(from, way, shooter, radius, ref met);
        if (DefaultWorldUtils.DefaultWorld is { } world)
        {
            var reach = Math.Min(met.Share, 1);
            var found = world.System<BulletHitSystem>().Find(from, from + way * reach, FactionType.Player, out var share);
            if (!found.IsNone && share * reach < met.Share)
                met = new Met(share * reach, from + way * (share * reach), Streets: found);
        }
        return met.Share <= 1;
    }

    /// <summary>Finds the passenger whom a bullet hits after it has come in through a window.</summary>
    internal static bool FindRider(Vehicle car, Vector3 from, Vector3 direction, out Met met)
    {
        met = new Met(float.PositiveInfinity, from);
        foreach (var seat in car.seats)
            Try(seat.User, from, direction * Cabin, null, 0.02f, ref met);
        return met.Body != null;
    }

    /// <summary>Tests players and NPCs. Their pose counts, not the colliders used for walking.</summary>
    static void FindBody(Vector3 from, Vector3 way, Controller? shooter, float radius, ref Met met)
    {
        foreach (var npc in MonsterManager.MonsterMap.Values)
            Try(npc, from, way, shooter, radius, ref met);
        // In matches players can't hit each other.
        if (shooter is BasePlayerController && SceneManager.UniverseType == SceneTypeEnumProto.Dungeon)
            return;
        foreach (var ped in PedManager.PedList.Values)
            Try(ped, from, way, shooter, radius, ref met);
        Try(PlayerManager.Controller, from, way, shooter, radius, ref met);
    }

    static void Try(Controller? body, Vector3 from, Vector3 way, Controller? shooter, float radius, ref Met met)
    {
        if (body.Alive() == null || body == shooter)
            return;
        var away = body!.Transform.Position + Vector3.UnitY - from;
        var nearest = way * Math.Clamp(Vector3.Dot(away, way) / way.LengthSquared(), 0, 1);
        if (Vector3.DistanceSquared(away, nearest) < Reach * Reach
            && body.Object.GetOrAdd<BodyShape>().Meets(from, way, radius, out var share, out var part, out var bone)
            && share < met.Share)
            met = new Met(share, from + way * share, Body: body, Part: part, Bone: bone);
    }

    static bool IsOwnCar(Controller? shooter, Collider collider) =>
        shooter is PlayerController { InteractCompNew.DrivingComp: { IsDriving: true, DrivingVehicle: { } car } }
        && collider.Object.GetInParents<Vehicle>() == car;
}
