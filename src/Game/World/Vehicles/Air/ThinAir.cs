using Engine.Physics;

namespace Veyra.World.Vehicles;

/// <summary>
/// Limits the height of aircraft: above 450 metres they climb more and more slowly. The server's own limit in <c>VehicleLimits</c>
/// is higher.
/// </summary>
static class ThinAir
{
    /// <summary>Height in metres above sea level from which climbing becomes slower.</summary>
    const float Begins = 450;

    /// <summary>Height in metres above sea level that aircraft can't exceed.</summary>
    const float Ends = 600;

    /// <summary>Climbing speed in metres per second that is allowed for each metre below the greatest height.</summary>
    const float Allowed = 0.1f;

    /// <summary>Rate at which excess speed is lost, per second.</summary>
    const float Loss = 1;

    /// <summary>Reduces the climbing speed. Call it in each physics step.</summary>
    public static void Weaken(RigidBody body, float length)
    {
        if (body.Position.Y < Begins)
            return;
        var excess = body.Velocity.Y - (Ends - body.Position.Y) * Allowed;
        if (excess > 0)
            body.Velocity -= System.Numerics.Vector3.UnitY * (excess * (1 - MathF.Exp(-Loss * length)));
    }
}
