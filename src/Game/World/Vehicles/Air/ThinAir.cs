using Engine.Physics;

namespace Veyra.World.Vehicles;

/// <summary>High above the city the air gets thin: whoever climbs does so more and more weakly, and comes to a height where it ends.
/// The server's limit lies above it (VehicleLimits).</summary>
static class ThinAir
{
    /// <summary>Metres above the sea where it begins, and where nobody climbs any more.</summary>
    const float Begins = 450, Ends = 600;

    /// <summary>Shares of a second: the climb that each metre below the end still allows, and how much of the rest is lost.</summary>
    const float Allowed = 0.1f, Loss = 1;

    /// <summary>In each physics step.</summary>
    public static void Weaken(RigidBody body, float length)
    {
        if (body.Position.Y < Begins)
            return;
        var excess = body.Velocity.Y - (Ends - body.Position.Y) * Allowed;
        if (excess > 0)
            body.Velocity -= System.Numerics.Vector3.UnitY * (excess * (1 - MathF.Exp(-Loss * length)));
    }
}
