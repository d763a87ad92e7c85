using Engine.Physics;

namespace Veyra.World.Vehicles;

/// <summary>An outboard motor, which turns to steer the boat.</summary>
public sealed class BoatEngine : Component
{
    /// <summary>Maximum force forwards in newtons.</summary>
    public float throttleForceFactor = 15000;

    /// <summary>Maximum force backwards in newtons.</summary>
    public float throttleBackwardsFactor = 7500;

    /// <summary>
    /// Sideways resistance of the motor in the water, as a share of the forward force per metre per second. Lets the boat steer without
    /// throttle.
    /// </summary>
    const float Blade = 0.04f;

    /// <summary>Maximum steering angle in degrees.</summary>
    public float maxSteerAngle = 45;

    /// <summary>Seconds in which the motor approaches its steering angle.</summary>
    public float steerSmoothTime = 0.2f;

    public Transform? Propeller;

    float steering, spin;

    public bool inWater { get; private set; }

    public void SetInWater(bool value) => inWater = value;

    /// <summary>Throttle and brake go from 0 to 1, the steering from -1 to 1, positive to the right.</summary>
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

    /// <summary>
    /// Applies the force in a physics step. It acts near the height of the hull's centre, since the bow would rise otherwise.
    /// </summary>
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
