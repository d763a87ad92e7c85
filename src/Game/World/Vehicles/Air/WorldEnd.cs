using System.Numerics;
using Engine.Physics;

namespace Veyra.World.Vehicles;

/// Turns round who flies towards the end of the world. Unseen walls stand there, but not as high as one can fly.
static class WorldEnd
{
    const string Name = "Ends";

    /// Metres at which only these walls are left, from which it begins to turn, and radians a second.
    const float Height = 280, Reach = 200, Turn = 1.1f;

    /// Where it would wreck an aircraft otherwise.
    public static void Avoid(RigidBody body, float length)
    {
        var way = body.Velocity with { Y = 0 };
        if (way.LengthSquared() < 9 || !PhysicsWorld.Ray(body.Position with { Y = Height }, way, out var hit, Reach, VehicleManager.GroundLayers,
            TriggerRule.Ignore, body) || hit.Collider.Object.Name != Name || Vector3.Dot(way, hit.Normal) >= 0)
            return;
        var side = Vector3.Cross(way, hit.Normal).Y > 0 ? 1 : -1;
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, side * Turn * length);
        body.Velocity = Vector3.Transform(body.Velocity, turn);
        body.AngularVelocity += Vector3.UnitY * (side * Turn * 2 * length);
    }
}
