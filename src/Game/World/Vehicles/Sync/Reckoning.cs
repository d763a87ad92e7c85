namespace Veyra.World.Vehicles;

/// Where something is that somebody else moves. One hears where it was a moment ago, and how fast it was; from that it is reckoned
/// ahead to now, so that two who drive side by side see each other there.
public struct Reckoning
{
    /// Seconds within which errors are mended: news arrive unevenly, and nobody shall see it.
    const float Mending = 0.15f;

    /// News that are older, in seconds, say nothing any more of how it goes on.
    const double Oldest = 0.6;

    /// Metres. What is farther from where it should be is there at once; and what has come too far by less stays there, since nobody rolls
    /// back after braking.
    const float Jump = 20, TooFar = 0.4f;

    /// Metres a second that tyres can take off in a second.
    const float HardestBraking = 11;

    Vector3 told, toldSpeed;
    double toldAt;
    float braking;

    /// Where it goes, or went.
    Vector3 heading;

    /// Until when it goes its own way, since its mover's news don't tell of the blow yet.
    double ownWayUntil;

    public Vector3 Place { get; private set; }

    /// Metres a second.
    public Vector3 Speed { get; private set; }

    public void StandAt(Vector3 place) => (Place, Speed, told, toldSpeed) = (place, default, place, default);

    public void Push(Vector3 change, double until) => (Speed, ownWayUntil) = (Speed + change, until);

    /// Where it was at this time of its own, in seconds, as often as one likes.
    public void Hear(Vector3 place, Vector3 speed, double at)
    {
        if (at > toldAt)
            braking += (Math.Clamp((toldSpeed.Length() - speed.Length()) / (float)(at - toldAt), 0, HardestBraking) - braking) * 0.5f;
        (told, toldSpeed, toldAt) = (place, speed, at);
    }

    /// How far it has come since then, so many seconds ago.
    public readonly Vector3 WaySince(double age)
    {
        var speed = toldSpeed.Length();
        if (speed < 0.01f)
            return default;
        var seconds = Math.Clamp((float)age, 0, (float)Math.Min(Oldest, braking > 0 ? speed / braking : Oldest));
        return toldSpeed * (seconds * (1 - braking * seconds / speed / 2));
    }

    /// Goes on with what is true of that way. False when it is there at once.
    public bool Step(Vector3 way, double now, float seconds)
    {
        var target = told + way;
        if (now >= ownWayUntil)
            Speed = toldSpeed;
        var away = Vector3.Distance(Place, target);
        if (away > Jump)
        {
            Place = target;
            return false;
        }
        var step = Speed * seconds;
        if (now >= ownWayUntil)
            step += (target - Place - step) * (1 - MathF.Exp(-seconds / Mending));
        if (Speed.LengthSquared() > 1)
            heading = Vector3.Normalize(Speed);
        if (away < TooFar)
            step -= heading * Math.Min(Vector3.Dot(step, heading), 0);
        Place += step;
        return true;
    }
}
