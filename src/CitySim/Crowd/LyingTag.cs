namespace CitySim.Crowd;

/// <summary>On while a person lies on the ground. The position of the entity is then that of the hips.</summary>
public struct LyingTag : IEnableable
{
    /// <summary>Extra radius in metres of a lying person compared with a standing one.</summary>
    internal const float Reach = 0.6f;
}
