namespace CitySim.Traffic.Parking;

/// How cars park. Seconds.
public sealed record TrafficParkingConfig
{
    public ParkingIdleType ParkingIdleType { get; init; } = ParkingIdleType.TempIdleAndStart;

    /// The shortest and the longest stay, where nobody has to get in.
    public Vector2 IdleDuration { get; init; } = new(40, 150);

    /// Of all places, when the player comes near them.
    public float ParkedShare { get; init; } = 0.45f;

    /// From when a car stands until its driver is out; until he sits when he comes back; and until the engine runs.
    public float StoppingDuration { get; init; } = 2;

    public float GettingInDuration { get; init; } = 1.5f;

    public float IgnitionDuration { get; init; } = 1.5f;

    internal float DrawStay(Random random) => float.Lerp(IdleDuration.X, IdleDuration.Y, random.NextSingle());
}
