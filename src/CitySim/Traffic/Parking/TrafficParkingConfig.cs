namespace CitySim.Traffic.Parking;

/// <summary>Settings for parking. Times are in seconds.</summary>
public sealed record TrafficParkingConfig
{
    public ParkingIdleType ParkingIdleType { get; init; } = ParkingIdleType.TempIdleAndStart;

    /// <summary>Shortest and longest stay of a car that drives on by itself.</summary>
    public Vector2 IdleDuration { get; init; } = new(40, 150);

    /// <summary>Share of all places that are taken when the player comes near.</summary>
    public float ParkedShare { get; init; } = 0.45f;

    /// <summary>Time from the stop of a car until its driver has got out.</summary>
    public float StoppingDuration { get; init; } = 2;

    /// <summary>Time that a returning driver needs to get in.</summary>
    public float GettingInDuration { get; init; } = 1.5f;

    /// <summary>Time that the engine needs to start.</summary>
    public float IgnitionDuration { get; init; } = 1.5f;

    internal float DrawStay(Random random) => float.Lerp(IdleDuration.X, IdleDuration.Y, random.NextSingle());
}
