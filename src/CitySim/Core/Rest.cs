namespace CitySim.Core;

/// <summary>The place where something stands and the time since which it has been there. Small movements to and fro don't count.</summary>
readonly record struct Rest(Vector3 Place, double Since)
{
    /// <summary>Movement in metres that still counts as standing still.</summary>
    internal const float Sway = 0.5f;

    /// <summary>Radius in metres within which a vehicle that pushes to and fro still blocks the same place.</summary>
    internal const float Wide = 4;

    internal double Seconds => Time.Now - Since;

    internal Rest At(Vector3 place, float sway = Sway) =>
        Vector3.DistanceSquared(Place, place) > sway * sway || Since == 0 ? new Rest(place, Time.Now) : this;
}
