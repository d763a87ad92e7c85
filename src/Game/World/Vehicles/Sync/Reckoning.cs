namespace Veyra.World.Vehicles;

/// Where something is that somebody else moves. One hears where it was a moment ago, and how fast it was; from that it is reckoned
/// ahead to now, so that two who drive side by side see each other there.
public struct Reckoning
{
    /// Seconds within which errors are mended: news arrive unevenly, and nobody shall see it.
    const float Mending = 0.15f;

    /// News that are older, in seconds, say nothing any more of how it goes on.
    const double Oldest = 0.6;

    /// Metres. What is farther from where it should be is there at once.
    const float Jump = 20;

    /// Until when it goes its own way, since its mover's news don't tell of the blow yet.
    double ownWayUntil;

    public Vector3 Place { get; private set; }

    /// Metres a second.
    public Vector3 Speed { get; private set; }

    public void StandAt(Vector3 place) => (Place, Speed) = (place, default);

    public void Push(Vector3 change, double until) => (Speed, ownWayUntil) = (Speed + change, until);

    /// How far it has come since it was told of, so many seconds ago.
    public static Vector3 WaySince(double age, Vector3 speed) => speed * (float)Math.Clamp(age, 0, Oldest);

    /// Towards where it should be now. False when it is there at once.
    public bool Step(Vector3 target, Vector3 speed, double now, float seconds)
    {
        if (now >= ownWayUntil)
            Speed = speed;
        var isNear = Vector3.Distance(Place, target) <= Jump;
        Place = isNear ? Place + Speed * seconds : target;
        if (now >= ownWayUntil)
            Place += (target - Place) * (1 - MathF.Exp(-seconds / Mending));
        return isNear;
    }
}
