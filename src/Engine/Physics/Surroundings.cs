/*
 * Gathers the shapes near a place into one list, which the queries then test instead of asking the
 * physics world's tree again. Gather has to run first, with bounds that cover the whole path of
 * the queries that follow, because they find only what it collected. Layers, triggers and the
 * excepted object are settled there. Each query rejects shapes by bounding box first, then runs
 * the exact test and reports the Collider that owns the shape.
 */
using Engine.Drawing;
using Jitter2.Collision.Shapes;
using Jitter2.Collision;
using Jitter2.DataStructures;
using Jitter2.LinearMath;

namespace Engine.Physics;

/// <summary>Collects the colliders around a position for several queries. Used by characters that move without a rigid body.</summary>
public sealed class Surroundings
{
    readonly List<RigidBodyShape> shapes = [];

    /// <summary>
    /// Region of the last Gather. The queries don't check that they stay inside it.
    /// </summary>
    public Bounds Bounds { get; private set; }

    public void Gather(Bounds bounds, int layers = Layers.All, TriggerRule triggers = TriggerRule.Ignore, SceneObject? except = null)
    {
        shapes.Clear();
        Bounds = bounds;
        var sink = new Sink(shapes, layers, triggers, except);
        PhysicsWorld.World.DynamicTree.Query(ref sink, new JBoundingBox(bounds.Min.ToJitter(), bounds.Max.ToJitter()));
    }

    /// <summary>Finds the first collider that the capsule hits on its way. Colliders in which it starts are ignored.</summary>
    public bool Sweep(Capsule capsule, Vector3 center, Vector3 way, out Hit hit)
    {
        hit = default;
        var length = way.Length();
        // Without a way there is no direction to calculate, so a capsule that stands still hits
        // nothing.
        if (length < 1e-6f)
            return false;
        var direction = way / length;
        var support = SupportPrimitives.CreateCapsule(capsule.Radius, capsule.HalfLength);
        // Encloses the capsule at both ends of the way, and thereby all positions between them.
        var path = capsule.At(center).With(capsule.At(center + way));
        // Starts at the full length, so that hits beyond the end of the way are dropped. With a
        // length of 2 and hits at 1.5, 0.7 and 1.1, it becomes 1.5, then 0.7, and the last hit is
        // rejected.
        var nearest = length;
        foreach (var shape in shapes)
            if (Touches(shape, path)
                && shape.Sweep(support, JQuaternion.Identity, center.ToJitter(), direction.ToJitter(), out _, out var point, out var normal,
                    out var distance)
                && distance <= nearest && normal != default)
            {
                nearest = distance;
                hit = new Hit(point.ToNumerics(), -normal.ToNumerics(), distance, PhysicsWorld.OwnerOf(shape));
            }
        return hit.Collider is not null;
    }

    /// <summary>Finds the first collider that a ray hits.</summary>
    public bool Ray(Vector3 origin, Vector3 way, out Hit hit)
    {
        hit = default;
        var length = way.Length();
        var direction = way / length;
        var path = new Bounds(Vector3.Min(origin, origin + way), Vector3.Max(origin, origin + way));
        // The direction has length 1, so distances compare directly with the length of the way. A
        // surface exactly at its end still counts.
        var nearest = length;
        foreach (var shape in shapes)
            if (Touches(shape, path) && shape.RayCast(origin.ToJitter(), direction.ToJitter(), out var normal, out var distance)
                && distance <= nearest && normal != default)
            {
                nearest = distance;
                hit = new Hit(origin + direction * distance, normal.ToNumerics(), distance, PhysicsWorld.OwnerOf(shape));
            }
        return hit.Collider is not null;
    }

    /// <summary>
    /// Finds the shortest movement out of the collider that the capsule penetrates furthest. Other characters are ignored, because their
    /// positions may be inaccurate. The capsule can still walk out of them, since sweeps ignore colliders in which they start.
    /// </summary>
    public bool PushOut(Capsule capsule, Vector3 center, out Vector3 push, out Collider? collider)
    {
        push = default;
        collider = null;
        var support = SupportPrimitives.CreateCapsule(capsule.Radius, capsule.HalfLength);
        var bounds = capsule.At(center);
        // Starting at zero leaves out colliders that are touched without depth. Of the depths
        // 0.02, 0.05 and 0.03 only the second yields the push, so the capsule may still be inside
        // another collider afterwards.
        var deepest = 0f;
        foreach (var shape in shapes)
            if (Touches(shape, bounds) && PhysicsWorld.OwnerOf(shape) is not CapsuleCollider { Body: not null }
                && NarrowPhase.MprEpa(support, shape, JQuaternion.Identity, shape.RigidBody.Orientation, center.ToJitter(),
                    shape.RigidBody.Position, out _, out _, out var normal, out var depth)
                && depth > deepest)
            {
                deepest = depth;
                collider = PhysicsWorld.OwnerOf(shape);
                // A complete offset to add to the centre, not just a direction.
                push = normal.ToNumerics() * -depth;
            }
        return collider is not null;
    }

    /// <summary>Finds all colliders that touch the capsule, up to the size of the buffer. Returns their number.</summary>
    public int Overlap(Capsule capsule, Vector3 center, Span<Collider> found)
    {
        var support = SupportPrimitives.CreateCapsule(capsule.Radius, capsule.HalfLength);
        var bounds = capsule.At(center);
        var count = 0;
        foreach (var shape in shapes)
        {
            // Checked before each test, so an empty buffer gives 0. A result equal to the buffer's
            // length may mean that more colliders touch.
            if (count == found.Length)
                break;
            var owner = PhysicsWorld.OwnerOf(shape);
            // A collider can own several shapes but is listed once. The cheap checks come before
            // the exact one.
            if (Touches(shape, bounds) && !Contains(found[..count], owner)
                && NarrowPhase.Overlap(support, shape, JQuaternion.Identity, shape.RigidBody.Orientation, center.ToJitter(),
                    shape.RigidBody.Position))
                found[count++] = owner;
        }
        return count;
    }

    static bool Contains(ReadOnlySpan<Collider> found, Collider collider)
    {
        foreach (var known in found)
            if (ReferenceEquals(known, collider))
                return true;
        return false;
    }

    /// <summary>
    /// Compares boxes on all three axes. Boxes that merely share a face count as touching, so the
    /// exact test decides.
    /// </summary>
    static bool Touches(RigidBodyShape shape, in Bounds bounds)
    {
        var box = shape.WorldBoundingBox;
        return box.Min.X <= bounds.Max.X && box.Max.X >= bounds.Min.X
            && box.Min.Y <= bounds.Max.Y && box.Max.Y >= bounds.Min.Y
            && box.Min.Z <= bounds.Max.Z && box.Max.Z >= bounds.Min.Z;
    }

    readonly struct Sink(List<RigidBodyShape> shapes, int layers, TriggerRule triggers, SceneObject? except) : ISink<IDynamicTreeProxy>
    {
        public void Add(in IDynamicTreeProxy proxy)
        {
            var collider = PhysicsWorld.OwnerOf(proxy);
            // The mask has one bit for each layer: layer 3 is bit 8, so a mask of 12 accepts
            // layers 2 and 3. A collider with a body is compared by the object of that body, which
            // leaves out all colliders of an excepted body.
            if ((layers & 1 << collider.Object.Layer) != 0
                && (triggers == TriggerRule.Include || !collider.IsTrigger)
                && (except is null || !ReferenceEquals((collider.Body?.Object ?? collider.Object), except)))
                shapes.Add((RigidBodyShape)proxy);
        }
    }
}
