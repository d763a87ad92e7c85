using Engine.Drawing;
using Engine.Physics;

namespace Veyra.World.Player;

public sealed partial class CharacterMotor
{
    /// <summary>Maximum number of slides per step. A corner between walls needs three.</summary>
    const int Turns = 5;

    readonly Surroundings surroundings = new();

    float SteepestNormal => MathF.Cos(MaxSlope * MathF.PI / 180);

    int CollisionLayers => Layers.CollidingWith(Object.Layer);

    Vector3 Center => TransientPosition + Vector3.UnitY * centerY;

    /// <summary>
    /// Returns how far a horizontal direction is free: it is turned along walls and shortened. Obstacles that cover less than half of the
    /// capsule's width are passed. Steps are ignored. Only valid during a step.
    /// </summary>
    public Vector3 Passage(Vector3 direction)
    {
        const float look = 0.15f;
        var upper = new Capsule(capsule.Radius, capsule.Height - MaxStep);
        var center = Center + Vector3.UnitY * (MaxStep / 2);
        var way = direction;
        var earlier = Vector3.Zero;
        for (var turn = 0; turn < 2; turn++)
        {
            if (!surroundings.Sweep(upper, center, Vector3.Normalize(way) * look, out var hit) || !IsObstacle(hit.Collider))
                return way;
            var middle = center with { Y = hit.Point.Y - Gap };
            var isMiddleFree = turn == 0 && !surroundings.Ray(middle, direction * (capsule.Radius + look), out _);
            way = Slide(way, Flat(hit.Normal), earlier);
            if (way.Length() < 0.01f)
                return default;
            if (isMiddleFree)
                way *= Math.Max(0.5f / way.Length(), 1);
            earlier = Flat(hit.Normal);
        }
        return default;
    }

    /// <summary>Collects all colliders that the motor can touch in this step.</summary>
    void Gather(Vector3 way)
    {
        var reach = new Vector3(MaxStep + 2 * Gap);
        var box = capsule.At(Center).With(capsule.At(Center + way));
        surroundings.Gather(new Bounds(box.Min - reach, box.Max + reach), CollisionLayers, except: Object);
    }

    /// <summary>
    /// Pushes the capsule out of colliders that it overlaps. Never pushes it through the ground or up onto a moving body.
    /// </summary>
    void LeaveOverlaps()
    {
        for (var i = 0; i < Turns && surroundings.PushOut(capsule, Center, out var push, out var collider) && IsObstacle(collider!); i++)
        {
            if (push.Y < -push.Length() / 2 && Sweep(Center + Vector3.UnitY * Gap, push, out _)
                || push.Y > MaxStep && collider!.Body != null)
                return;
            TransientPosition += push + Vector3.Normalize(push) * Gap;
            CharacterController?.OnDiscreteCollisionDetected(collider!);
        }
    }

    /// <summary>
    /// Finds the ground below. A motor that stood on ground follows it down by the height of a step; a falling one must touch it.
    /// </summary>
    GroundingReport ProbeGround(bool wasStable)
    {
        var depth = wasStable ? MaxStep + Gap : 2 * Gap;
        // Starts slightly higher, because a sweep ignores colliders that it starts in.
        if (!Sweep(Center + Vector3.UnitY * Gap, -Vector3.UnitY * (depth + Gap), out var hit))
            return default;
        hit = hit with { Distance = hit.Distance - Gap };
        var report = Judge(hit, TransientPosition);
        CharacterController?.OnGroundHit(hit.Collider, hit.Normal, hit.Point, ref report);
        if (report.IsStable)
            TransientPosition -= Vector3.UnitY * (hit.Distance - Gap);
        else if (hit.Distance > 2 * Gap)
            return default;
        return new GroundingReport(true, report.IsStable, report.Normal, hit.Collider);
    }

    /// <summary>Moves by the velocity, and returns the velocity that remains after collisions.</summary>
    Vector3 Move(Vector3 velocity, float deltaTime)
    {
        var ground = GroundingStatus;
        if (ground.IsStableOnGround)
            velocity = Along(velocity, ground.GroundNormal);
        var way = velocity * deltaTime;
        if (!surroundings.Bounds.Contains(Center + way + Vector3.Normalize(way) * capsule.Height))
            Gather(way);

        var earlier = Vector3.Zero;
        for (var turn = 0; turn < Turns && way.LengthSquared() > 1e-8f; turn++)
        {
            var length = way.Length();
            if (!Sweep(Center, way * ((length + Gap) / length), out var hit))
            {
                TransientPosition += way;
                return velocity;
            }
            // At a flat angle the motor has to stop earlier to keep the gap.
            var free = Math.Clamp((hit.Distance - Gap / Math.Max(-Vector3.Dot(way, hit.Normal) / length, 0.1f)) / length, 0, 1);
            TransientPosition += way * free;
            way *= 1 - free;

            var report = Judge(hit, TransientPosition);
            CharacterController?.OnMovementHit(hit.Collider, hit.Normal, hit.Point, ref report);
            // The capsule continues along ground on which it can stand: slopes, rounded kerb edges, and the ground at the end of a fall.
            if ((ground.IsStableOnGround || way.Y <= 0) && report.IsStable && hit.Normal.Y >= SteepestNormal)
            {
                way = Along(way, hit.Normal);
                velocity = Along(velocity, hit.Normal);
                continue;
            }
            if (ground.IsStableOnGround && ClimbStep(ref way, hit.Normal))
                continue;
            // On the ground a wall only stops horizontal movement, so that it can't lift or press down the capsule.
            var normal = ground.IsStableOnGround ? Flat(hit.Normal) : hit.Normal;
            if (normal == default)
                return velocity;
            velocity = Slide(velocity, normal, earlier);
            way = Slide(way, normal, earlier);
            earlier = normal;
        }
        return velocity;
    }

    /// <summary>Climbs a step if the capsule ends on higher, stable ground. Returns false if it can't.</summary>
    bool ClimbStep(ref Vector3 way, Vector3 wall)
    {
        var into = -Flat(wall);
        if (into == default || Vector3.Dot(way, into) <= 0)
            return false;
        var up = Vector3.UnitY * (Sweep(Center, Vector3.UnitY * MaxStep, out var ceiling) ? Math.Max(ceiling.Distance - Gap, 0) : MaxStep);
        var forward = Flat(way) * Math.Max(way.Length(), 2 * Gap);
        // Goes straight towards the step if a wall beside it blocks the diagonal way.
        if (Sweep(Center + up, forward + into * Gap, out _))
            forward = into * Math.Max(Vector3.Dot(way, into), 2 * Gap);
        if (Sweep(Center + up, forward + into * Gap, out _)
            || !Sweep(Center + up + forward, -up, out var top)
            || top.Distance >= up.Y - Gap / 2)
            return false;
        var place = TransientPosition + up + forward - Vector3.UnitY * (top.Distance - Gap);
        if (!Judge(top, place).IsStable)
            return false;
        TransientPosition = place;
        way = default;
        return true;
    }

    /// <summary>
    /// Decides whether the capsule can stand at the point of contact. At edges the surfaces beside the edge count, because the capsule's
    /// round end touches them at any angle.
    /// </summary>
    HitStabilityReport Judge(in Hit hit, Vector3 position)
    {
        var report = new HitStabilityReport { Normal = hit.Normal };
        var aside = Flat(hit.Normal) * (2 * Gap);
        if (hit.Normal.Y > 0 && hit.Normal.Y < 0.9999f)
            foreach (var side in (ReadOnlySpan<Vector3>)[-aside, aside])
                if (surroundings.Ray(hit.Point + side + Vector3.UnitY * (4 * Gap), -Vector3.UnitY * (10 * Gap), out var surface)
                    && surface.Normal.Y > report.Normal.Y)
                    report.Normal = surface.Normal;
        report.IsStable = report.Normal.Y >= SteepestNormal && (StableGroundLayers & 1 << hit.Collider.Object.Layer) != 0;
        CharacterController?.ProcessHitStabilityReport(hit.Collider, hit.Normal, hit.Point, position, TransientRotation, ref report);
        return report;
    }

    bool Sweep(Vector3 center, Vector3 way, out Hit hit) => surroundings.Sweep(capsule, center, way, out hit) && IsObstacle(hit.Collider);

    bool IsObstacle(Collider collider) => CharacterController?.IsColliderValidForCollisions(collider) ?? true;

    /// <summary>Turns a velocity along a surface and keeps its horizontal speed and direction.</summary>
    static Vector3 Along(Vector3 velocity, Vector3 normal)
    {
        var flat = Flat(velocity);
        var along = new Vector3(flat.X, -(flat.X * normal.X + flat.Z * normal.Z) / normal.Y, flat.Z);
        return flat == default ? default : Vector3.Normalize(along) * new Vector2(velocity.X, velocity.Z).Length();
    }

    /// <summary>
    /// Removes the part of a movement that leads into an obstacle. Between two obstacles the movement follows their common edge.
    /// </summary>
    static Vector3 Slide(Vector3 way, Vector3 normal, Vector3 earlier)
    {
        var left = way - normal * Math.Min(Vector3.Dot(way, normal), 0);
        if (earlier == default || Vector3.Dot(left, earlier) >= 0)
            return left;
        var edge = Vector3.Cross(normal, earlier);
        return edge.LengthSquared() < 1e-6f ? default : edge * (Vector3.Dot(way, edge) / edge.LengthSquared());
    }

    static Vector3 Flat(Vector3 vector)
    {
        var length = MathF.Sqrt(vector.X * vector.X + vector.Z * vector.Z);
        return length < 1e-5f ? default : new Vector3(vector.X / length, 0, vector.Z / length);
    }
}
