namespace People.Faces;

/// <summary>
/// The shape of a forehead: its width at the temples relative to the usual one, and its upper edge. Hair has the same line on every head,
/// so a high forehead bulges a little and covers the lowest hair. The edge is given as angle in degrees from the front and height in
/// metres above the middle of the head.
/// </summary>
sealed record Forehead(string Name, float Width, params (float Angle, float Height)[] Edge)
{
    internal static readonly Forehead[] All =
    [
        new("Even", 1), new("Narrow", .93f, (0, .102f), (9, .096f), (20, .078f), (31, .068f), (54, .048f), (74, 0)),
        new("Broad", 1.01f, (0, .094f), (28, .092f), (43, .078f), (56, .050f), (74, 0)),
        new("Round", 1, (0, .102f), (24, .095f), (44, .076f), (60, .040f)),
        new("Sloping", .985f, (0, .060f), (10, .068f), (29, .100f), (43, .080f), (56, .050f), (74, 0)),
    ];

    /// <summary>Returns the height of the upper edge by the angle from the front; null if hair covers it.</summary>
    internal Curve? Line { get; } = Edge.Length == 0 ? null
        : new([.. Edge.Select(static key => new Vector2(key.Angle, key.Height))], isSmooth: true);
}
