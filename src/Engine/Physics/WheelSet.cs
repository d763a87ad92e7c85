using Core;

namespace Engine.Physics;

/// <summary>Simulates the wheels of one body together, in several rounds per step, because they share its weight.</summary>
sealed class WheelSet(RigidBody body)
{
    const int Rounds = 4;

    /// <summary>Speed in metres per second below which a braked body counts as standing.</summary>
    const float Standing = 0.2f;

    /// <summary>Seconds after which a standing body is put to sleep.</summary>
    const float StandsStill = 0.5f;

    readonly List<Wheel> wheels = [];
    bool fromBehind, isHeld, fallsAsleep;
    float standingTime;

    /// <summary>Adds a wheel and wakes the body, which might otherwise fall asleep before its springs have lifted it.</summary>
    internal void Add(Wheel wheel)
    {
        wheels.Add(wheel);
        standingTime = 0;
        body.Wake();
    }

    internal void Remove(Wheel wheel) => wheels.Remove(wheel);

    internal void Solve(float length)
    {
        if (wheels.Count == 0 || !body.Jitter.IsActive && !ShallWake())
        {
            if (fallsAsleep)
                body.Velocity = default;
            fallsAsleep = false;
            return;
        }
        for (var i = 0; i < wheels.Count; i++)
            wheels[i].Stand(length);
        for (var i = 0; i < wheels.Count; i++)
            wheels[i].Press(length);
        for (var round = 0; round < Rounds; round++)
        {
            // Alternates the order of the wheels. With a fixed order the body would slowly drift to one side.
            for (var i = 0; i < wheels.Count; i++)
                wheels[fromBehind ? wheels.Count - 1 - i : i].Roll(length / Rounds, length);
            fromBehind = !fromBehind;
        }
        fromBehind = !fromBehind;
        body.EndPush();
        Hold(length);
    }

    internal void Show(float share)
    {
        for (var i = 0; i < wheels.Count; i++)
            wheels[i].Show(share);
    }

    /// <summary>Holds a braked body in place. With friction alone it would slowly slide down a slope.</summary>
    void Hold(float length)
    {
        var fall = PhysicsWorld.Gravity * length;
        var velocity = body.Velocity + fall;
        isHeld = !body.IsKinematic && IsBraked() && velocity.LengthSquared() < Standing * Standing
            && body.AngularVelocity.LengthSquared() < Standing * Standing;
        if (!isHeld)
        {
            standingTime = 0;
            return;
        }
        var up = body.Up;
        body.Velocity = up * Vector3.Dot(velocity, up) - fall;
        body.AngularVelocity -= up * Vector3.Dot(body.AngularVelocity, up);
        standingTime += length;
        if (standingTime > StandsStill)
            body.Sleep();
        fallsAsleep = standingTime > StandsStill;
    }

    /// <summary>Wakes the body if a wheel has motor torque or the brakes were released. Returns whether it did.</summary>
    bool ShallWake()
    {
        var wakes = isHeld && !IsBraked();
        foreach (var wheel in wheels)
            wakes |= wheel.MotorTorque != 0;
        if (wakes)
            body.Wake();
        return wakes;
    }

    bool IsBraked()
    {
        var brake = 0f;
        foreach (var wheel in wheels)
        {
            if (!wheel.IsGrounded || wheel.MotorTorque != 0)
                return false;
            brake += wheel.BrakeTorque;
        }
        return brake > 0;
    }
}
