using System.Numerics;
using Engine.Physics;

namespace Veyra.World.Combat;

/// <summary>
/// Lets a projectile fly straight, which is enough for most bullets. With <see cref="disableCompensation"/> off, it leaves the line of aim
/// by an angle, and drops when it is far away.
/// </summary>
public sealed class ParabolicTraceConfig : ThrowableTraceConfig
{
    /// <summary>Distance in metres from the start within which the projectile leaves the line of aim, if it does so only once.</summary>
    const float AtStart = 0.1f;

    /// <summary>Speed in metres per second.</summary>
    public float emissionSpeed = 300;

    /// <summary>Downward acceleration in metres per second squared.</summary>
    public float gravity;

    /// <summary>Seconds after which the projectile begins to drop.</summary>
    public float agravicTime;

    /// <summary>Distance in metres up to which the projectile never drops, if <see cref="useDirectTrajectory"/> is true.</summary>
    public float compensationDistance = 100;

    /// <summary>Angle in degrees by which a far projectile is raised against the drop.</summary>
    public float maxCompensationAngle;

    public bool useDirectTrajectory = true;

    /// <summary>How the raising grows between one and three times <see cref="compensationDistance"/>.</summary>
    public Curve compensationCurve = new([new(0, 0), new(1, 1)], isSmooth: true);

    /// <summary>Directions in which the projectile leaves the line of aim, each with its angle in degrees.</summary>
    public CompensationDirection compensationDirection = CompensationDirection.Right;
    public float upCompensationAngle, rightCompensationAngle = 0.27f, downCompensationAngle, leftCompensationAngle;

    /// <summary>True if the projectile turns only at the start; false if it turns less and less on its way.</summary>
    public bool compensateOnlyOnce = true;

    public bool disableCompensation = true;

    /// <summary>
    /// Returns the place where a projectile meets a wall or the ground, or where it is after <paramref name="maxTime"/> seconds or 100
    /// metres below the start. <paramref name="met"/> is null if it meets nothing. The places on the way there are added to <paramref
    /// name="path"/>.
    /// </summary>
    public Vector3 PredictImpactPoint(Vector3 startPos, Vector3 direction, float maxTime, out Hit? met, List<Vector3>? path = null)
    {
        const float step = 0.02f, deepest = 100;
        var velocity = Vector3.Normalize(direction) * emissionSpeed;
        var place = startPos;
        for (var time = 0f; time < maxTime && place.Y > startPos.Y - deepest; time += step)
        {
            path?.Add(place);
            if (time >= agravicTime)
                velocity.Y -= gravity * step;
            var way = velocity * step;
            if (PhysicsWorld.Ray(place, way, out var hit, way.Length(), Solid, TriggerRule.Ignore))
            {
                met = hit;
                return hit.Point;
            }
            place += way;
        }
        met = null;
        return place;
    }

    internal override float Speed => emissionSpeed;

    public override (Vector3 Position, Quaternion Rotation) NextFrame(ThrowableMoveInfo info)
    {
        if (disableCompensation)
            return GoStraight(info);
        var way = info.Position - info.OriginPosition;
        var distance = way.Length();
        var heading = distance > 1e-5f ? way / distance : info.OriginDirection;
        if (useDirectTrajectory && distance <= compensationDistance)
            heading = Turn(heading, distance);
        else
            heading = Lift(heading, maxCompensationAngle
                * compensationCurve.Evaluate((distance - compensationDistance) / (2 * compensationDistance)));
        var velocity = heading * emissionSpeed;
        if (!useDirectTrajectory || distance > compensationDistance)
            velocity.Y -= gravity * MathF.Max(info.Duration - agravicTime, 0);
        return (info.Position + velocity * info.DeltaTime, Look(velocity, info.Rotation));
    }

    /// <summary>Flies straight ahead, or to the target if there is one ahead.</summary>
    (Vector3, Quaternion) GoStraight(ThrowableMoveInfo info)
    {
        var step = emissionSpeed * info.DeltaTime;
        var way = info.Target - info.Position;
        if (info.Target == default || Vector3.Dot(way, info.OriginDirection) <= 0)
            way = info.OriginDirection;
        else if (way.LengthSquared() <= step * step)
            return (info.Target, Look(info.OriginDirection, info.Rotation));
        return (info.Position + Vector3.Normalize(way) * step, Look(way, info.Rotation));
    }

    Vector3 Turn(Vector3 heading, float distance)
    {
        var share = compensateOnlyOnce ? distance <= AtStart ? 1 : 0 : 1 - distance / compensationDistance;
        if (share <= 0)
            return heading;
        heading = Lift(heading, (Angle(CompensationDirection.Up, upCompensationAngle)
            - Angle(CompensationDirection.Down, downCompensationAngle)) * share);
        return Turned(heading, Vector3.UnitY, (Angle(CompensationDirection.Right, rightCompensationAngle)
            - Angle(CompensationDirection.Left, leftCompensationAngle)) * share);
    }

    float Angle(CompensationDirection direction, float angle) => (compensationDirection & direction) != 0 ? angle : 0;

    static Vector3 Lift(Vector3 heading, float degrees) => Turned(heading, Vector3.Cross(heading, Vector3.UnitY), degrees);

    static Vector3 Turned(Vector3 heading, Vector3 axis, float degrees) => degrees == 0 || axis.LengthSquared() < 1e-10f ? heading
        : Vector3.Transform(heading, Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), degrees * Angles.ToRadians));
}
