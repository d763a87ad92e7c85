namespace People.Moves;

/// How high somebody sits above the ground: the cushion, what his feet stand on, and how far he leans back, in degrees.
sealed record SeatShape(string Name, float Cushion, float Floor, float Recline)
{
    static readonly SeatShape saddle = new("Saddle", .84f, .32f, 0) { IsSaddle = true, Entry = new(-.72f, 0, -.05f) };

    /// In the order of the game's heights.
    internal static readonly SeatShape[] All = [new("Low", .30f, .20f, 24), new("Standard", .46f, .25f, 15), new("High", .68f, .40f, 8),
        saddle];

    /// Where one gets in on the left, looking at the car.
    internal Vector3 Entry { get; init; } = new(-1.15f, 0, -.35f);

    /// He sits astride, with one foot on each side.
    internal bool IsSaddle { get; init; }

    /// The middle of the steering wheel.
    internal Vector3 Wheel => new(0, Cushion + .38f, .42f);

    internal const float WheelRadius = .18f;
}
