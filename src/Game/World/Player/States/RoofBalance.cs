namespace Veyra.World.Player;

/// The game of keeping upright on a roof. At 100 he stands straight, at either end he falls.
public sealed class RoofBalance
{
    const float Straight = 100, Least = 50, Most = 150;

    /// Units a second, for each second: what brings him back, what he does about it, and what each metre of the car's swerving does to him.
    const float Pull = 10, Control = 160, Swerving = 14;

    const float FastestTilt = 100;

    float change;

    public float Tilt { get; private set; } = Straight;

    /// Degrees, to the right above 0: how far the dial turns.
    public float Angle => (Tilt - Least) / (Most - Least) * 80 - 40;

    public float Seconds { get; private set; }

    public bool HasFallen => Tilt is <= Least or >= Most;

    public void Begin() => (Tilt, change, Seconds) = (Straight, 0, 0);

    /// Direction is -1 for left and 1 for right; sideways is what the car's speed changes to its right, in metres a second for each second.
    public void Step(float deltaTime, int direction, float sideways)
    {
        Seconds += deltaTime;
        // Who leans over falls the faster, unless he does something about it.
        var lean = (Tilt - Straight) * 0.6f;
        change += (lean - MathF.Sign(Tilt - Straight) * Pull + direction * Control - Math.Clamp(sideways, -12, 12) * Swerving) * deltaTime;
        change = Math.Clamp(change, -FastestTilt, FastestTilt);
        Tilt = Math.Clamp(Tilt + change * deltaTime, Least, Most);
    }
}
