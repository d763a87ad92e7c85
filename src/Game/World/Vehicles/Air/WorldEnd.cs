using System.Numerics;
using Engine.Physics;

namespace Veyra.World.Vehicles;

/// <summary>Turns aircraft round before they leave the map. The invisible walls at its border are lower than aircraft can fly.</summary>
static class WorldEnd
{
    const string Name = "Ends";

    /// <summary>Height in metres at which a ray meets nothing but the invisible walls.</summary>
    const float Height = 280;

    /// <summary>Distance in metres to an invisible wall within which the aircraft is turned.</summary>
    const float Reach = 200;

    /// <summary>Turning speed in radians per second.</summary>
    const float Turn = 1.1f;

    /// <summary>Turns the aircraft if it flies towards a wall, because a collision would destroy it.</summary>
    public static void Avoid(RigidBody body, float length)
    {
        var way = body.Velocity with { Y = 0 };
        if (way.LengthSquared() < 9
            || !PhysicsWorld.Ray(body.Position with { Y = Height }, way, out var hit, Reach, VehicleManager.GroundLayers,
            TriggerRule.Ignore, body) || hit.Collider.Object.Name != Name || Vector3.Dot(way, hit.Normal) >= 0)
            return;
        var side = Vector3.Cross(way, hit.Normal).Y > 0 ? 1 : -1;
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, side * Turn * length);
        body.Velocity = Vector3.Transform(body.Velocity, turn);
        body.AngularVelocity += Vector3.UnitY * (side * Turn * 2 * length);
    }
}
