using Engine.Drawing;
using Engine.Physics;

namespace Veyra.World.Player;

public sealed partial class CharacterMotor
{
    /// A corner between walls takes three; more turns only happen in traps.
    const int Turns = 5;

    readonly Surroundings surroundings = new();

    float SteepestNormal => MathF.Cos(MaxSlope * MathF.PI / 180);

    int CollisionLayers => Layers.CollidingWith(Object.Layer);

    Vector3 Center => TransientPosition + Vector3.UnitY * centerY;

    /// What is left of a way in this direction, of length 1: it leads along walls, and round whatever covers less than half
    /// of him. What he can step on doesn't count. For controllers, while they move.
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

    /// Everything that this step can come to.
    void Gather(Vector3 way)
    {
        var reach = new Vector3(MaxStep + 2 * Gap);
        var box = capsule.At(Center).With(capsule.At(Center + way));
        surroundings.Gather(new Bounds(box.Min - reach, box.Max + reach), CollisionLayers, except: Object);
    }

    /// Never down through the ground, nor up onto what moves: inside of a house that came up round him, or of a car that passes where he
    /// got off, he stays, and walks out.
    void LeaveOverlaps()
    {
        for (var i = 0; i < Turns && surroundings.PushOut(capsule, Center, out var push, out var collider) && IsObstacle(collider!); i++)
        {
            if (push.Y < -push.Length() / 2 && Sweep(Center + Vector3.UnitY * Gap, push, out _) || push.Y > MaxStep && collider!.Body != null)
                return;
            TransientPosition += push + Vector3.Normalize(push) * Gap;
            CharacterController?.OnDiscreteCollisionDetected(collider!);
        }
    }

    /// Who stood keeps to the ground as far down as a step; who fell must touch it.
    GroundingReport ProbeGround(bool wasStable)
    {
        var depth = wasStable ? MaxStep + Gap : 2 * Gap;
        // From a little higher, since a sweep doesn't see what it starts in.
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

    /// Moves by the velocity and returns what the obstacles left of it.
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
            // Who comes at a flat angle must stop earlier to keep the gap.
            var free = Math.Clamp((hit.Distance - Gap / Math.Max(-Vector3.Dot(way, hit.Normal) / length, 0.1f)) / length, 0, 1);
            TransientPosition += way * free;
            way *= 1 - free;

            var report = Judge(hit, TransientPosition);
            CharacterController?.OnMovementHit(hit.Collider, hit.Normal, hit.Point, ref report);
            // Along a slope, over the low edge of a kerb, which the round end meets like one, and out of a fall.
            if ((ground.IsStableOnGround || way.Y <= 0) && report.IsStable && hit.Normal.Y >= SteepestNormal)
            {
                way = Along(way, hit.Normal);
                velocity = Along(velocity, hit.Normal);
                continue;
            }
            if (ground.IsStableOnGround && ClimbStep(ref way, hit.Normal))
                continue;
            // On the ground a wall only stops what goes against it; it lifts nobody and presses nobody down.
            var normal = ground.IsStableOnGround ? Flat(hit.Normal) : hit.Normal;
            if (normal == default)
                return velocity;
            velocity = Slide(velocity, normal, earlier);
            way = Slide(way, normal, earlier);
            earlier = normal;
        }
        return velocity;
    }

    /// Up, forward and down again: if it ends on stable ground that is higher, it goes there.
    bool ClimbStep(ref Vector3 way, Vector3 wall)
    {
        var into = -Flat(wall);
        if (into == default || Vector3.Dot(way, into) <= 0)
            return false;
        var up = Vector3.UnitY * (Sweep(Center, Vector3.UnitY * MaxStep, out var ceiling) ? Math.Max(ceiling.Distance - Gap, 0) : MaxStep);
        var forward = Flat(way) * Math.Max(way.Length(), 2 * Gap);
        // Who also pushes against a wall beside the step goes straight up.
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

    /// A capsule touches an edge with its round end, at any angle. What counts is the surface beside the edge.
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

    /// The same speed, seen from above in the same direction, but along the surface.
    static Vector3 Along(Vector3 velocity, Vector3 normal)
    {
        var flat = Flat(velocity);
        var along = new Vector3(flat.X, -(flat.X * normal.X + flat.Z * normal.Z) / normal.Y, flat.Z);
        return flat == default ? default : Vector3.Normalize(along) * new Vector2(velocity.X, velocity.Z).Length();
    }

    /// What is left along an obstacle; along the edge between two when it would lead back into the first.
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
