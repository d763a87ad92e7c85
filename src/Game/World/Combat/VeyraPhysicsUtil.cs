using Engine.Physics;

namespace Veyra.World.Combat;

/// <summary>Searches for people around a point with a fan of rays.</summary>
public static class VeyraPhysicsUtil
{
    /// <summary>Degrees between two rays of the fan.</summary>
    const int Step = 10;

    /// <summary>Number of rays in each of the fan's two directions.</summary>
    const int Side = 180 / Step + 1;

    static readonly int solid = BulletHits.solid | Layers.Mask("Bricks");

    /// <summary>Directions of 361 rays that cover the upper half of a sphere.</summary>
    internal static readonly Vector3[] fan = [.. Enumerable.Range(0, Side * Side).Select(static i =>
    {
        var (sin, cos) = MathF.SinCos((i / Side * Step - 90) * Angles.ToRadians);
        var (across, ahead) = MathF.SinCos(i % Side * Step * Angles.ToRadians);
        return new Vector3(sin * across, cos, sin * ahead);
    })];

    /// <summary>
    /// Returns the nearest NPC above this height, or null. Walls block the view. The rays are 10 degrees apart, so beyond 4 metres they may
    /// miss somebody.
    /// </summary>
    public static Transform? GetClosestNPC(Vector3 origin, float range)
    {
        var (least, layers) = (float.PositiveInfinity, Layers.Mask("Npc"));
        Transform? nearest = null;
        foreach (var way in fan)
            if (FindBody(origin, way, range, layers, out var hit) is { } body
                && Vector3.DistanceSquared(body.Transform.Position, origin) is var distance && distance < least)
                (least, nearest) = (distance, body.Transform);
        return nearest;
    }

    /// <summary>Returns the character on these layers whom a ray hits before it meets a wall, or null.</summary>
    internal static Controller? FindBody(Vector3 origin, Vector3 way, float range, int layers, out Hit hit) =>
        PhysicsWorld.Ray(origin, way, out hit, range, layers | solid, TriggerRule.Ignore) && (1 << hit.Collider.Object.Layer & layers) != 0
            ? hit.Collider.Object.GetInParents<Controller>() : null;
}
