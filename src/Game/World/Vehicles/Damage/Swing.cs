namespace Veyra.World.Vehicles;

/// What hangs on a hinge: an open door, a loose bonnet. Degrees and seconds. It never moves the vehicle.
struct Swing
{
    /// A steady step for any frame rate.
    const float Longest = 0.01f;

    public float Angle, Speed;

    /// The push is in degrees a second, each second. Where it meets a stop it springs back a little.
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
