using CitySim.Weapons;
using Engine.Entities;

namespace Veyra.World.Combat;

/// <summary>
/// What a homing bullet flies to: the person, vehicle or surface that the shooter aimed at. The position moves with it; when it disappears,
/// its last position remains.
/// </summary>
struct HomingTarget
{
    /// <summary>
    /// Distance in metres between the point that the shooter aimed at and the target below its surface. In a body it is so short that the
    /// target is inside even an arm, from whichever side the bullet arrives. People of the streets have no surface: the point where they
    /// are hit is inside them already.
    /// </summary>
    const float Inside = 0.3f, InsideBody = 0.05f;

    readonly Transform? body;
    readonly Entity streets;

    /// <summary>Position relative to the body, or to a person or car of the streets.</summary>
    readonly Vector3 offset;
    Vector3 last;

    internal HomingTarget(Vector3 from, Vector3 aimPoint, Controller shooter, ThrowableTraceConfig trace)
    {
        var ahead = Vector3.Normalize(aimPoint - from);
        last = aimPoint + ahead * Inside;
        if (!LineOfFire.Find(from, last, shooter, out var met, trace.monitoringRadius, trace.Solid))
            return;
        last = met.Place + ahead * (met.Bone != null ? InsideBody : IsPerson(met.Streets) ? 0 : Inside);
        (body, streets) = (met.Bone ?? met.Surface?.Collider.Transform, met.Streets);
        offset = body?.ToLocal(last) ?? last - PlaceOf(streets)!.Value;
    }

    /// <summary>Returns the current position of the target.</summary>
    internal Vector3 Follow()
    {
        if (body.Alive() is { } there)
            last = there.ToWorld(offset);
        else if (PlaceOf(streets) is { } place)
            last = place + offset;
        return last;
    }

    static bool IsPerson(Entity streets) =>
        !streets.IsNone && DefaultWorldUtils.DefaultWorld?.System<BulletHitSystem>().IsCar(streets) == false;

    static Vector3? PlaceOf(Entity streets) => !streets.IsNone && DefaultWorldUtils.DefaultWorld is { } world
        && world.TryRead<LocalTransform>(streets, out var there) ? there.Position : null;
}
