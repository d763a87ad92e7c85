using CitySim.Traffic.Collisions;

namespace CitySim.Traffic.Wrecks;

/// <summary>Lets the body of a car shake for a moment after a hit.</summary>
public struct CarHitReactionData : IComponent
{
    /// <summary>Seconds until the body is still again.</summary>
    public const float EffectDuration = 0.7f;

    /// <summary>Greatest deformation of the body in metres.</summary>
    public const float MaxDeviation = 0.07f;

    /// <summary>Speed at which the body swings, in radians per second.</summary>
    public const float LerpSpeed = 34;

    public double ActivateTime;

    internal Blow Blow;

    /// <summary>Current deformation in metres and phase of the swinging, for drawing.</summary>
    public readonly (float Deviation, float Lerp) Now
    {
        get
        {
            var left = (float)(ActivateTime - Time.Now) / EffectDuration;
            return left <= 0 ? default : (MaxDeviation * left, (1 - left) * EffectDuration * LerpSpeed);
        }
    }
}
