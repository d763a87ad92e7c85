namespace CitySim.Core;

/// <summary>The place where a person or vehicle stands, and the time since which it has been there. Small movements don't count.</summary>
readonly record struct Rest(Vector3 Place, double Since)
{
    /// <summary>Movement in metres that still counts as standing still.</summary>
    internal const float Sway = 0.5f;

    /// <summary>Movement in metres up to which a vehicle that tries to get free still blocks the same place.</summary>
    internal const float Wide = 4;

    internal double Seconds => Time.Now - Since;

    internal Rest At(Vector3 place, float sway = Sway) =>
        Vector3.DistanceSquared(Place, place) > sway * sway || Since == 0 ? new Rest(place, Time.Now) : this;
}
