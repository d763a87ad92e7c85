namespace People.Moves;

/// <summary>
/// A height of seats: height of the cushion and of the floor for the feet in metres, and the angle in degrees by which the person leans
/// back.
/// </summary>
sealed record SeatShape(string Name, float Cushion, float Floor, float Recline)
{
    static readonly SeatShape saddle = new("Saddle", .84f, .32f, 0) { IsSaddle = true, Entry = new(-.72f, 0, -.05f) };

    /// <summary>All heights, in the order of the game's enumeration.</summary>
    internal static readonly SeatShape[] All = [new("Low", .30f, .20f, 24), new("Standard", .46f, .25f, 15), new("High", .68f, .40f, 8),
        saddle];

    /// <summary>Place where people stand to get in on the left, facing the vehicle.</summary>
    internal Vector3 Entry { get; init; } = new(-1.15f, 0, -.35f);

    /// <summary>True for saddles, with one foot on each side.</summary>
    internal bool IsSaddle { get; init; }

    /// <summary>The middle of the steering wheel.</summary>
    internal Vector3 Wheel => new(0, Cushion + .38f, .42f);

    internal const float WheelRadius = .18f;
}
