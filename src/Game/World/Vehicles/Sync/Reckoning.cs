namespace Veyra.World.Vehicles;

/// <summary>Predicts the current position of an object that another client moves, from its last reported position and speed.</summary>
public struct Reckoning
{
    /// <summary>Seconds in which errors of the prediction are smoothed out.</summary>
    const float Mending = 0.15f;

    /// <summary>Age in seconds above which a report is no longer extrapolated.</summary>
    const double Oldest = 0.6;

    /// <summary>Error in metres above which the object jumps to its position.</summary>
    const float Jump = 20;

    /// <summary>An object that is ahead of its predicted position by less than this distance, in metres, doesn't move back.</summary>
    const float TooFar = 0.4f;

    /// <summary>Maximum deceleration in metres per second squared.</summary>
    const float HardestBraking = 11;

    Vector3 told, toldSpeed;
    double toldAt;
    float braking;

    /// <summary>Last direction of movement.</summary>
    Vector3 heading;

    /// <summary>Time until which the object ignores reports, because they don't include a collision yet.</summary>
    double ownWayUntil;

    public Vector3 Place { get; private set; }

    /// <summary>Speed in metres per second.</summary>
    public Vector3 Speed { get; private set; }

    public void StandAt(Vector3 place) => (Place, Speed, told, toldSpeed) = (place, default, place, default);

    public void Push(Vector3 change, double until) => (Speed, ownWayUntil) = (Speed + change, until);

    /// <summary>Takes over a report with its time in seconds. Repeated calls with the same report are allowed.</summary>
    public void Hear(Vector3 place, Vector3 speed, double at)
    {
        if (at > toldAt)
            braking += (Math.Clamp((toldSpeed.Length() - speed.Length()) / (float)(at - toldAt), 0, HardestBraking) - braking) * 0.5f;
        (told, toldSpeed, toldAt) = (place, speed, at);
    }

    /// <summary>Returns the predicted movement since the last report, which is this many seconds old.</summary>
    public readonly Vector3 WaySince(double age)
    {
        var speed = toldSpeed.Length();
        if (speed < 0.01f)
            return default;
        var seconds = Math.Clamp((float)age, 0, (float)Math.Min(Oldest, braking > 0 ? speed / braking : Oldest));
        return toldSpeed * (seconds * (1 - braking * seconds / speed / 2));
    }

    /// <summary>
    /// Moves the object by one step. <paramref name="way"/> is the predicted movement since the last report, shortened if an obstacle is in
    /// the way. Returns false if the object has jumped.
    /// </summary>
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
