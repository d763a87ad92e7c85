/*
 * Collects contacts in a list during a physics step and passes them on to the components of the
 * bodies afterwards. Notice adds entries under a lock. Report reads and clears the list without
 * it, so the two must not overlap.
 */
using Jitter2.Dynamics;

namespace Engine.Physics;

/// What began to touch during the last step.
static class Collisions
{
    static readonly List<(RigidBody Body, Collider Other)> begun = [];
    static readonly Lock gate = new();

    /// May come from several threads.
    internal static void Notice(RigidBody body, Arbiter arbiter)
    {
        var isFirst = ReferenceEquals(arbiter.Body1, body.Jitter);
        // The key holds the ids of both touching shapes, in the order of the bodies.
        var otherShape = isFirst ? arbiter.Handle.Data.Key.Key2 : arbiter.Handle.Data.Key.Key1;
        foreach (var shape in (isFirst ? arbiter.Body2 : arbiter.Body1).Shapes)
            if (shape.ShapeId == otherShape)
            {
                lock (gate)
                    begun.Add((body, PhysicsWorld.OwnerOf(shape)));
                return;
            }
    }

    internal static void Report()
    {
        for (var i = 0; i < begun.Count; i++)
        {
            var (body, other) = begun[i];
            // A receiver called earlier in this loop may have disabled either one.
            if (!body.IsRunning || !other.IsRunning)
                continue;
            // A static collider counts as resting: a body that hits it at 10 along X gets -10.
            var velocity = (other.Body?.EarlierVelocity ?? default) - body.EarlierVelocity;
            var components = body.Object.Components;
            for (var k = 0; k < components.Count; k++)
                if (components[k] is ICollisionReceiver receiver)
                    try
                    {
                        receiver.OnCollisionEnter(other, velocity);
                    }
                    catch (Exception exception)
                    {
                        Log.Exception(exception, $"{receiver.GetType().Name} of '{body.Object.Name}' at a collision");
                    }
        }
        begun.Clear();
    }
}
