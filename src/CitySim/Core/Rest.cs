namespace CitySim.Core;

/// Where something stands, and since when. Who only shifts his weight stands still.
readonly record struct Rest(Vector3 Place, double Since)
{
    const float Sway = 0.5f;

    internal double Seconds => Time.Now - Since;

    internal Rest At(Vector3 place) => Vector3.DistanceSquared(Place, place) > Sway * Sway || Since == 0 ? new Rest(place, Time.Now) : this;
}
