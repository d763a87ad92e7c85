namespace CitySim.Crowd;

/// On while somebody lies on the ground, and takes up more of it than one who stands. His place is that of his hips.
public struct LyingTag : IEnableable
{
    /// Metres by which his head and his feet reach farther than somebody who stands.
    internal const float Reach = 0.6f;
}
