namespace People.Faces;

/// <summary>The shape of a jaw relative to the usual one: its width at the cheeks and at the chin, and its length.</summary>
sealed record Jaw(string Name, float Width, float Chin, float Length)
{
    internal static readonly Jaw[] All =
        [new("Even", 1, 1, 1), new("Slim", .95f, .92f, 1.02f), new("Square", 1.05f, 1.18f, 1), new("Full", 1.10f, 1.04f, .95f),
            new("Long", .98f, .97f, 1.12f)];
}
