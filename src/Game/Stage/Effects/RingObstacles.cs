using System.Numerics;
using Engine.Drawing;
using Engine.Physics;

namespace Veyra.Stage.Effects;

/// <summary>Finds the walls, boats and other boxes that stand in the water near the local player, so that rings end there.</summary>
public static class RingObstacles
{
    /// <summary>Distance in metres within which obstacles are found: half the width of the simulated water.</summary>
    const float Reach = 8;

    /// <summary>Seconds between two searches.</summary>
    const double Interval = 0.2;

    static readonly Collider[] near = new Collider[64];
    static readonly WaterObstacle[] found = new WaterObstacle[ShallowWater.MostObstacles];
    static double searched = double.MinValue;

    /// <summary>Searches around a place on the surface, at most a few times per second. Leaves out the body that makes the rings.</summary>
    public static void Search(Vector3 surface, RigidBody? own = null)
    {
        if (Time.Now - searched is >= 0 and < Interval || !Graphics.Quality.Ripples)
            return;
        searched = Time.Now;
        var count = 0;
        foreach (var collider in near.AsSpan(0, PhysicsWorld.Overlap(Capsule.Sphere(Reach), surface, near, triggers: TriggerRule.Ignore)))
            if (count < found.Length && collider is BoxCollider box && collider.Bounds is var bounds
                && bounds.Min.Y < surface.Y && bounds.Max.Y > surface.Y && (own == null || collider.Body != own))
                found[count++] = At(box);
        ShallowWater.Surround(found.AsSpan(0, count));
    }

    static WaterObstacle At(BoxCollider box)
    {
        var middle = box.Transform.ToWorld(box.Center);
        var right = box.Transform.Right;
        var along = new Vector2(right.X, right.Z);
        var half = new Vector2(box.Size.X, box.Size.Z) / 2;
        return new WaterObstacle(new Vector2(middle.X, middle.Z), half, Vector2.Normalize(along));
    }
}
