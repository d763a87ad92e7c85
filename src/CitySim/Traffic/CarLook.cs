using Engine.Drawing;

namespace CitySim.Traffic;

/// <summary>Appearance of a car in one frame. The steering angle and the rotation of its wheels are in radians.</summary>
public readonly record struct CarLook(Color32 Paint, float Steering, float Rolled)
{
    public bool Brakes { get; init; }

    public bool IsBackwards { get; init; }

    /// <summary>Whether the car has a driver. Without one, its lamps are off.</summary>
    public bool HasDriver { get; init; } = true;

    /// <summary>Current deformation of the body by a hit.</summary>
    public (float Deviation, float Lerp) Hit { get; init; }

    /// <summary>Whether the blue and red beacons on the roof flash.</summary>
    public bool HasBeacon { get; init; }

    /// <summary>Whether the driver's window is open, so that the driver can lean out.</summary>
    public bool IsWindowOpen { get; init; }

    public BlinkerState Blinker { get; init; }

    /// <summary>
    /// Distance in metres by which the springs let each wheel up into the body: front left, front right, rear left, rear right.
    /// </summary>
    public Vector4 Lifts { get; init; }

    /// <summary>Shifts the phase of the indicators, so that not all cars blink together.</summary>
    public int Seed { get; init; }
}
