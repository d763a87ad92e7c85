namespace Engine.Animation;

static class Mixing
{
    /// <summary>
    /// Interpolates between two rotations the short way round. Uses the normalised linear form, which is much cheaper than a slerp and
    /// accurate enough for the small steps between poses.
    /// </summary>
    internal static Quaternion Turn(Quaternion a, Quaternion b, float share)
    {
        if (Quaternion.Dot(a, b) < 0)
            b = -b;
        return Quaternion.Normalize(a * (1 - share) + b * share);
    }
}
