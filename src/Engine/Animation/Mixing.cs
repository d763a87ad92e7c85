namespace Engine.Animation;

static class Mixing
{
    /// The short way round, along the chord: as good as the arc for the small steps between poses, and far cheaper.
    internal static Quaternion Turn(Quaternion a, Quaternion b, float share)
    {
        if (Quaternion.Dot(a, b) < 0)
            b = -b;
        return Quaternion.Normalize(a * (1 - share) + b * share);
    }
}
