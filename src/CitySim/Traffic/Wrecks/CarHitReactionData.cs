using CitySim.Traffic.Collisions;

namespace CitySim.Traffic.Wrecks;

/// The body of a car that was hit shakes for a moment.
public struct CarHitReactionData : IComponent
{
    /// Seconds until it is still, metres by which its sheet metal gives way, and how fast it swings.
    public const float EffectDuration = 0.7f, MaxDeviation = 0.07f, LerpSpeed = 34;

    public double ActivateTime;

    internal Blow Blow;

    /// What the drawn copy needs: by how many metres it gives way now, and where in its swing it is.
    public readonly (float Deviation, float Lerp) Now
    {
        get
        {
            var left = (float)(ActivateTime - Time.Now) / EffectDuration;
            return left <= 0 ? default : (MaxDeviation * left, (1 - left) * EffectDuration * LerpSpeed);
        }
    }
}
