namespace CitySim.Core;

/// <summary>
/// Measures how fast the player moves. For a fast player, traffic and people have to appear sooner, and at the edge of the simulated area
/// even in view.
/// </summary>
struct Pace
{
    /// <summary>Speed in metres per second above which things may appear in the player's view.</summary>
    const float Fast = 15;

    /// <summary>Share of the farthest distance beyond which things may appear in the player's view.</summary>
    const float FarthestShare = 0.9f;

    /// <summary>Distance in metres between two measurements that only a teleport can explain.</summary>
    const float Leap = 150;

    Vector3 last;
    double time;
    float speed;

    /// <summary>
    /// Returns whether the player has just arrived at this place, for example by teleport, so that things may appear anywhere.
    /// </summary>
    internal readonly bool IsNewAt(Vector3 place) => time == 0 || Vector3.DistanceSquared(place, last) > Leap * Leap;

    /// <summary>
    /// Stores the player's place and returns the seconds until the next check. <paramref name="delay"/> is the interval for a player on
    /// foot.
    /// </summary>
    internal float Note(Vector3 place, float delay)
    {
        speed = Vector3.Distance(place, last) / (float)Math.Max(Time.Now - time, 0.001);
        (last, time) = (place, Time.Now);
        return delay / MathF.Max(speed / Fast * 2, 1);
    }

    /// <summary>Returns whether something may appear in the player's view at this distance in metres.</summary>
    internal readonly bool Allows(float distance, float farthest) => speed > Fast && distance > farthest * FarthestShare;
}
