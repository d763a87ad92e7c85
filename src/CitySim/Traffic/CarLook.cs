using Engine.Drawing;

namespace CitySim.Traffic;

/// How a car is to be seen in one picture. Steering and the way that its wheels have rolled are in radians.
public readonly record struct CarLook(Color32 Paint, float Steering, float Rolled)
{
    public bool Brakes { get; init; }

    public bool IsBackwards { get; init; }

    /// Nobody leaves lamps on who gets out.
    public bool HasDriver { get; init; } = true;

    /// What a hit does to its body now.
    public (float Deviation, float Lerp) Hit { get; init; }

    /// Blue and red by turns, on the roof.
    public bool HasBeacon { get; init; }

    public BlinkerState Blinker { get; init; }

    /// Metres by which springs let each wheel up into the body: front left, front right, rear left, rear right.
    public Vector4 Lifts { get; init; }

    /// So that not all blink together.
    public int Seed { get; init; }
}
