using System.Numerics;
using Engine.Drawing;
using Engine.Physics;

namespace Veyra.Stage.Effects;

/// <summary>Places splashes of paint on surfaces. Only the most recent ones are kept.</summary>
public sealed class PaintableObjectsManager : Component
{
    /// <summary>Maximum distance in metres between the given position and the surface that is painted.</summary>
    const float Search = 0.5f;

    static readonly Vector3[] directions =
        [-Vector3.UnitY, Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ, Vector3.UnitY];

    int[] points = [];
    int currentIndex;

    public int maxPaintPoints { get; set; } = 6;

    /// <summary>
    /// Places a splash on the nearest surface. If there are too many, the oldest is removed. Has no effect if there is no surface nearby.
    /// </summary>
    public void AddPaintPoint(Vector3 position, Color32 color, float radius)
    {
        var nearest = new Hit { Distance = float.MaxValue };
        foreach (var direction in directions)
            if (PhysicsWorld.Ray(position - direction * 0.02f, direction, out var hit, Search, Layers.All, TriggerRule.Ignore)
                && hit.Distance < nearest.Distance)
                nearest = hit;
        if (nearest.Distance == float.MaxValue)
            return;
        if (points.Length != maxPaintPoints)
            Array.Resize(ref points, maxPaintPoints);
        ref var slot = ref points[currentIndex++ % maxPaintPoints];
        Marks.Remove(slot);
        slot = SurfaceMarks.Leave(MarkKind.Paint, nearest, radius * 2, color);
    }

    public void ClearAllPaintPoints()
    {
        foreach (var point in points)
            Marks.Remove(point);
        Array.Clear(points);
        currentIndex = 0;
    }

    protected override void OnDestroy() => ClearAllPaintPoints();
}
