using System.Numerics;
using Engine.Physics;

namespace Veyra.World.Vehicles;

/// <summary>
/// Simulates a helicopter's rotor. Half of the collective holds the height. The stick tilts the helicopter, which moves it in that
/// direction.
/// </summary>
sealed class RotaryController(HelicopterConfigHolder config, RigidBody body)
{
    const float Gravity = 9.81f;

    /// <summary>Share of the speed that is lost per second.</summary>
    const float Drag = 0.11f;

    /// <summary>Rate at which the climbing speed approaches its target, per second.</summary>
    const float Climb = 1.8f;

    /// <summary>Share of the full rotor speed from which there is lift.</summary>
    const float Carries = 0.8f;

    float collective, pitch, roll, yaw;
    bool runs;

    /// <summary>Rotor speed from 0 to 1.</summary>
    public float Revs { get; private set; }

    /// <summary>True if the helicopter stands on the ground. Passengers' clients ask too, though they don't simulate the flight.</summary>
    public bool IsGrounded => PhysicsWorld.Ray(body.Transform.Position + Vector3.UnitY * 0.4f, -Vector3.UnitY, out _, 0.6f,
        VehicleManager.GroundLayers, TriggerRule.Ignore, body);

    /// <summary>Starts the engine. In the air, the rotor is at full speed at once.</summary>
    public void StartEngine()
    {
        runs = true;
        if (!IsGrounded)
            Revs = 1;
    }

    public void ShutDown() => runs = false;

    public void SetInputs(float throttle, float descend, float collective, float pitch, float roll, float yaw) =>
        (this.collective, this.pitch, this.roll, this.yaw) = (collective, pitch, roll, yaw);

    public void Spin(float deltaTime) =>
        Revs = Math.Clamp(Revs + (runs ? deltaTime : -deltaTime * 0.7f) / config.startTime, 0, 1);

    public void Step(float length)
    {
        var strength = Math.Clamp((Revs - Carries) / (1 - Carries), 0, 1);
        if (strength <= 0)
            return;
        // With little collective, the helicopter rests on the ground.
        var climb = (collective - 0.5f) * 2 * config.climbSpeed;
        if (climb <= 0.2f && IsGrounded)
            return;
        var lift = Gravity + (climb - body.Velocity.Y) * Climb;
        var up = body.Up;
        var aside = up with { Y = 0 } / Math.Max(up.Y, 0.5f);
        body.AddForce((new Vector3(0, lift, 0) + aside * Gravity - (body.Velocity with { Y = 0 }) * Drag) * (body.Mass * strength));
        if (body.Velocity.Length() > config.maxSpeed)
            body.Velocity = Vector3.Normalize(body.Velocity) * config.maxSpeed;
        var heading = Angles.FromRotation(body.Rotation).Y;
        var wanted = Angles.ToRotation(new Vector3(pitch * config.maxTilt, heading, -roll * config.maxTilt));
        var turn = wanted * Quaternion.Conjugate(body.Rotation);
        if (turn.W < 0)
            turn = -turn;
        var goal = new Vector3(turn.X, turn.Y, turn.Z) * (2 * config.tiltSpeed)
            + Vector3.UnitY * (yaw * config.turnSpeed * Angles.ToRadians);
        body.AngularVelocity += (goal - body.AngularVelocity) * (1 - MathF.Exp(-6 * strength * length));
    }
}
