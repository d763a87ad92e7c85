namespace People.Faces;

/// Against the usual one: how wide it is at the temples, and how many metres it leans back.
sealed record Forehead(string Name, float Width, float Back)
{
    internal static readonly Forehead[] All =
        [new("Even", 1, 0), new("Narrow", .93f, .002f), new("Broad", 1.035f, 0), new("Round", 1, -.0038f), new("Sloping", .985f, .008f)];
}
