namespace People.Faces;

/// <summary>
/// The shape of a forehead relative to the usual one: its width at the temples, and the distance in metres by which it leans back.
/// </summary>
sealed record Forehead(string Name, float Width, float Back)
{
    internal static readonly Forehead[] All =
        [new("Even", 1, 0), new("Narrow", .93f, .002f), new("Broad", 1.035f, 0), new("Round", 1, -.0038f), new("Sloping", .985f, .008f)];
}
