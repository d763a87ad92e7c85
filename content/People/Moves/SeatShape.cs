namespace People.Moves;

/// How high somebody sits above the ground: the cushion, what his feet stand on, and how far he leans back, in degrees.
sealed record SeatShape(string Name, float Cushion, float Floor, float Recline)
{
    /// In the order of the game's heights.
    internal static readonly SeatShape[] All = [new("Low", .30f, .20f, 24), new("Standard", .46f, .25f, 15), new("High", .68f, .40f, 8)];

    /// Where one gets in on the left, looking at the car.
    internal static readonly Vector3 Entry = new(-1.15f, 0, -.35f);

    /// The middle of the steering wheel.
    internal Vector3 Wheel => new(0, Cushion + .38f, .42f);

    internal const float WheelRadius = .18f;
}
