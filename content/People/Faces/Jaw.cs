namespace People.Faces;

/// Against the usual one: how wide it is at the cheeks and at the chin, and how long.
sealed record Jaw(string Name, float Width, float Chin, float Length)
{
    internal static readonly Jaw[] All =
        [new("Even", 1, 1, 1), new("Slim", .90f, .84f, 1.05f), new("Square", 1.07f, 1.26f, 1), new("Full", 1.12f, 1.04f, .93f),
            new("Long", .96f, .95f, 1.24f)];
}
