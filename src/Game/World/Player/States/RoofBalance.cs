namespace Veyra.World.Player;

/// <summary>The game of keeping the balance on a car's roof. A tilt of 100 is upright; the player falls at 50 and 150.</summary>
public sealed class RoofBalance
{
    /// <summary>Tilt of an upright player.</summary>
    const float Straight = 100;

    /// <summary>Tilt at which the player falls to the left.</summary>
    const float Least = 50;

    /// <summary>Tilt at which the player falls to the right.</summary>
    const float Most = 150;

    /// <summary>Change of the tilt's speed that brings the player back upright, in units per second squared.</summary>
    const float Pull = 10;

    /// <summary>Change of the tilt's speed by the player's input, in units per second squared.</summary>
    const float Control = 160;

    /// <summary>Change of the tilt's speed in units per second squared, for each m/s² of the car's sideways acceleration.</summary>
    const float Swerving = 14;

    const float FastestTilt = 100;

    float change;

    public float Tilt { get; private set; } = Straight;

    /// <summary>Angle of the dial in degrees, positive to the right.</summary>
    public float Angle => (Tilt - Least) / (Most - Least) * 80 - 40;

    public float Seconds { get; private set; }

    public bool HasFallen => Tilt is <= Least or >= Most;

    public void Begin() => (Tilt, change, Seconds) = (Straight, 0, 0);

    /// <summary>
    /// Advances the game. <paramref name="direction"/> is the input, -1 for left and 1 for right. <paramref name="sideways"/> is the car's
    /// acceleration to its right in m/s².
    /// </summary>
    public void Step(float deltaTime, int direction, float sideways)
    {
        Seconds += deltaTime;
        // The further the player leans, the faster the fall.
        var lean = (Tilt - Straight) * 0.6f;
        change += (lean - MathF.Sign(Tilt - Straight) * Pull + direction * Control - Math.Clamp(sideways, -12, 12) * Swerving) * deltaTime;
        change = Math.Clamp(change, -FastestTilt, FastestTilt);
        Tilt = Math.Clamp(Tilt + change * deltaTime, Least, Most);
    }
}
