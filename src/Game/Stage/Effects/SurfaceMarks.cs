using System.Numerics;
using Engine.Drawing;
using Engine.Physics;

namespace Veyra.Stage.Effects;

/// <summary>Leaves marks on surfaces that were hit. The marks are cut off at the edges of the surface.</summary>
public static class SurfaceMarks
{
    /// <summary>Tolerance in metres: points that lie this far before or behind the surface still belong to it.</summary>
    const float Unevenness = 0.04f;

    /// <summary>Number of steps in the binary search for an edge.</summary>
    const int Halvings = 5;

    /// <summary>
    /// Leaves a mark and returns its number, which <see cref="Marks.Remove"/> accepts. On a moving object, the mark moves along.
    /// </summary>
    public static int Leave(MarkKind kind, in Hit hit, float size, Color32 color)
    {
        // Marks on walls are upright, so that splashes run down. On the ground, the orientation doesn't matter.
        var upright = MathF.Abs(hit.Normal.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX;
        var up = Vector3.Normalize(upright - hit.Normal * Vector3.Dot(upright, hit.Normal));
        var right = Vector3.Cross(up, hit.Normal);
        var half = size / 2;
        var room = new Vector4(RoomTowards(hit, -right * half), RoomTowards(hit, right * half),
            RoomTowards(hit, -up * half), RoomTowards(hit, up * half));
        var carrier = hit.Collider.Alive() is { Body: not null } moving ? moving.Transform : null;
        return Marks.Leave(kind, hit.Point, hit.Normal, up, size, color, room, carrier);
    }

    /// <summary>Returns the fraction of a distance, from 0 to 1, for which the surface continues in a direction.</summary>
    static float RoomTowards(in Hit hit, Vector3 way)
    {
        if (IsSurface(hit, way))
            return 1;
        var (there, gone) = (0f, 1f);
        for (var i = 0; i < Halvings; i++)
        {
            var middle = (there + gone) / 2;
            if (IsSurface(hit, way * middle))
                there = middle;
            else
                gone = middle;
        }
        return there;
    }

    static bool IsSurface(in Hit hit, Vector3 away) => PhysicsWorld.Ray(hit.Point + away + hit.Normal * Unevenness, -hit.Normal, out _,
        Unevenness * 2, Layers.All, TriggerRule.Ignore);
}
