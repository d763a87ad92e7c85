namespace Veyra.World.Peds;

/// <summary>
/// Predicts how another player flies after being hit by the local player's vehicle. After a moment it blends over to the movement that the
/// other client reports.
/// </summary>
sealed class ThrownBody
{
    /// <summary>Seconds after which the other client's report has certainly arrived.</summary>
    const float Heard = 0.25f;

    /// <summary>Seconds in which the reported movement takes over.</summary>
    const float TakingOver = 0.5f;

    const float Gravity = 9.81f;

    /// <summary>Distance in metres by which the hips sink until the player lies on the ground.</summary>
    const float Fall = 0.8f;

    readonly Transform vehicle;
    readonly Vector3 way;
    readonly float ground, lead;
    Vector3 place, speed, told, toldSpeed;
    float passed;

    internal ThrownBody(Vector3 place, Vector3 speed, Transform vehicle)
    {
        (this.place, this.speed, this.vehicle, told, ground) = (place, speed, vehicle, place, place.Y);
        way = Vector3.Normalize(speed with { Y = 0 });
        lead = Lead;
    }

    float Lead => Vector3.Dot(place - vehicle.Position, way);

    /// <summary>Returns the next position, which is one metre below the hips, as in the record.</summary>
    internal Vector3 Move(Vector3 record, float seconds)
    {
        if (seconds <= 0)
            return place;
        passed += seconds;
        speed.Y -= Gravity * seconds;
        place += speed * seconds;
        // A body that is slower than the vehicle lies on it and is carried along.
        var missing = vehicle.Alive() == null ? 0 : lead - Lead;
        if (missing > 0)
            place += way * missing;
        var lowest = missing > 0 ? ground : ground - Fall;
        if (place.Y < lowest)
            (place.Y, speed.Y) = (lowest, 0);
        toldSpeed += ((record - told) / seconds - toldSpeed) * Math.Min(seconds * 8, 1);
        toldSpeed.Y = 0;
        told = record;
        var clock = DataManager.Interpolation;
        var now = record + toldSpeed * (float)clock.AgeOf(clock.LocalTimeline, HeartBeatManager.RoundTrip);
        var share = Math.Clamp((passed - Heard) / TakingOver, 0, 1);
        return Vector3.Lerp(place, now, share * share * (3 - 2 * share));
    }
}
