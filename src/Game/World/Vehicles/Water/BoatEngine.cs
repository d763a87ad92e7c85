using Engine.Physics;

namespace Veyra.World.Vehicles;

/// An outboard motor: it pushes where it hangs, and turns to steer.
public sealed class BoatEngine : Component
{
    /// Newtons.
    public float throttleForceFactor = 15000, throttleBackwardsFactor = 7500;

    /// Of the force ahead, what the water holds against it for each metre a second in which it moves sideways: so it steers without gas, too.
    const float Blade = 0.04f;

    /// Degrees, and the seconds that the helm needs.
    public float maxSteerAngle = 45, steerSmoothTime = 0.2f;

    public Transform? Propeller;

    float steering, spin;

    public bool inWater { get; private set; }

    public void SetInWater(bool value) => inWater = value;

    /// From 0 to 1, and for the helm from -1 to 1, to the right.
    public void SetThrottle(float value) => throttle = value;
    public void SetBrake(float value) => brake = value;
    public void SetSteer(float value) => steer = value;

    float throttle, brake, steer;

    public void Turn(float deltaTime)
    {
        const float fastest = 2400;
        steering += (-steer * maxSteerAngle - steering) * (1 - MathF.Exp(-deltaTime / steerSmoothTime));
        Transform.LocalRotation = Angles.ToRotation(new Vector3(0, steering, 0));
        if (Propeller is not { } blades)
            return;
        spin = (spin + fastest * (throttle - brake) * deltaTime) % 360;
        blades.LocalRotation = Angles.ToRotation(new Vector3(0, 0, spin));
    }

    /// In a physics step. It pushes at the height of the hull's middle, or the bow would rise without end.
    public void Push(RigidBody body)
    {
        if (!inWater)
            return;
        var push = throttle * throttleForceFactor - brake * throttleBackwardsFactor;
        var turn = body.Rotation * Angles.ToRotation(new Vector3(0, steering, 0));
        var (way, side) = (Vector3.Transform(Vector3.UnitZ, turn), Vector3.Transform(Vector3.UnitX, turn));
        var place = Transform.Position with { Y = body.WorldCenterOfMass.Y - 0.12f };
        var held = Vector3.Dot(body.VelocityAt(place), side) * Blade * throttleForceFactor;
        body.AddForceAt(way * push - side * held, place);
    }
}
