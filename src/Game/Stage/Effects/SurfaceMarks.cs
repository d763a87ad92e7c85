using System.Numerics;
using Engine.Drawing;
using Engine.Physics;

namespace Veyra.Stage.Effects;

/// Leaves a mark where something was hit, no larger than the surface there.
public static class SurfaceMarks
{
    /// The surface may lie so many metres before or behind the place that was hit, and still be the same.
    const float Unevenness = 0.04f;

    /// Halvings of the way to an edge that is searched.
    const int Halvings = 5;

    /// Returns the mark's number, by which Marks.Remove wipes it off. On what moves it moves along.
    public static int Leave(MarkKind kind, in Hit hit, float size, Color32 color)
    {
        // Splashes run down walls; on the ground each lies as it likes.
        var upright = MathF.Abs(hit.Normal.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX;
        var up = Vector3.Normalize(upright - hit.Normal * Vector3.Dot(upright, hit.Normal));
        var right = Vector3.Cross(up, hit.Normal);
        var half = size / 2;
        var room = new Vector4(RoomTowards(hit, -right * half), RoomTowards(hit, right * half),
            RoomTowards(hit, -up * half), RoomTowards(hit, up * half));
        var carrier = hit.Collider.Alive() is { Body: not null } moving ? moving.Transform : null;
        return Marks.Leave(kind, hit.Point, hit.Normal, up, size, color, room, carrier);
    }

    /// Which share of the way leads along the surface.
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
