using Engine.Physics;

namespace CitySim.Crowd;

/// <summary>The walls and other large things through which nobody can be pushed. Can be used on any thread.</summary>
static class Walls
{
    /// <summary>Distance in metres that people keep from a wall.</summary>
    const float Room = 0.3f;

    /// <summary>Height in metres above the ground at which a person meets a wall. Lower things are ignored.</summary>
    const float Height = 1.1f;

    static readonly int solid = Layers.Mask("Default", "SmallBuildings", "Bricks");

    /// <summary>Returns how far a person gets with a step: a person who meets a wall slides along it, up to the next one.</summary>
    internal static Vector3 Limit(Vector3 step, Vector3 place)
    {
        for (var walls = 0; walls < 2; walls++)
        {
            if (step.Length() is var length && length < 1e-4f || !PhysicsWorld.Ray(place + new Vector3(0, Height, 0), step, out var hit,
                length + Room, solid, TriggerRule.Ignore))
                return step;
            step -= hit.Normal * Vector3.Dot(step, hit.Normal);
            step.Y = 0;
        }
        return default;
    }
}
