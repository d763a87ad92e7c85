namespace Veyra.World.Vehicles;

/// <summary>The movement of a part on a hinge, such as an open door, in degrees and seconds. It doesn't affect the vehicle.</summary>
struct Swing
{
    /// <summary>Longest simulation step in seconds. Longer frames are divided.</summary>
    const float Longest = 0.01f;

    public float Angle, Speed;

    /// <summary>Advances the movement. The push is in degrees per second squared. At the limits the part bounces back a little.</summary>
    public void Step(float dt, float push, float spring, float target, float damper, float lowest, float highest)
    {
        for (var left = dt; left > 0; left -= Longest)
        {
            var step = Math.Min(left, Longest);
            Speed += (spring * (target - Angle) - damper * Speed + push) * step;
            Angle += Speed * step;
            if (Angle >= lowest && Angle <= highest)
                continue;
            Angle = Math.Clamp(Angle, lowest, highest);
            Speed *= -0.3f;
        }
    }
}
