namespace CitySim.Core;

/// Where something stands, and since when. Who moves by no more than some metres to and fro stays there.
readonly record struct Rest(Vector3 Place, double Since)
{
    /// Of who only shifts his weight, and of who pushes and backs off, and is in the way all the same.
    internal const float Sway = 0.5f, Wide = 4;

    internal double Seconds => Time.Now - Since;

    internal Rest At(Vector3 place, float sway = Sway) =>
        Vector3.DistanceSquared(Place, place) > sway * sway || Since == 0 ? new Rest(place, Time.Now) : this;
}
