namespace Veyra.World.Peds;

/// Somebody whom the player's vehicle has hit, until he lies still. First he flies as far as we can tell, before the vehicle or on it;
/// then as his own game says, which is a moment late.
sealed class ThrownBody
{
    /// Seconds after which his game has surely been heard, and in which it takes over.
    const float Heard = 0.25f, TakingOver = 0.5f;

    const float Gravity = 9.81f;

    /// Metres that his hips come down until he lies.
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

    /// A metre below his hips, as his record has it.
    internal Vector3 Move(Vector3 record, float seconds)
    {
        if (seconds <= 0)
            return place;
        passed += seconds;
        speed.Y -= Gravity * seconds;
        place += speed * seconds;
        // Who is slower than the vehicle lies on it.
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
