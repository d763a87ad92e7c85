namespace CitySim.Core;

/// How fast the player goes. Who drives fast outruns the life around him: it has to come sooner, and also where he looks, but only as far
/// away as life begins.
struct Pace
{
    const float Fast = 15, FarthestShare = 0.9f;

    /// Metres between two looks that nobody drives.
    const float Leap = 150;

    Vector3 last;
    double time;
    float speed;

    /// He has just come to this place, and hasn't seen it yet: life may begin anywhere.
    internal readonly bool IsNewAt(Vector3 place) => time == 0 || Vector3.DistanceSquared(place, last) > Leap * Leap;

    /// Seconds until the next look at him, in place of so many for somebody on foot.
    internal float Note(Vector3 place, float delay)
    {
        speed = Vector3.Distance(place, last) / (float)Math.Max(Time.Now - time, 0.001);
        (last, time) = (place, Time.Now);
        return delay / MathF.Max(speed / Fast * 2, 1);
    }

    /// Whether somebody may begin at such a distance from him, before his eyes.
    internal readonly bool Allows(float distance, float farthest) => speed > Fast && distance > farthest * FarthestShare;
}
