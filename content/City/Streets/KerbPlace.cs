namespace City.Streets;

/// <summary>A place for a car at the kerb. <c>Arm</c> is the end of the road from which cars reach it.</summary>
sealed record KerbPlace(Arm Arm, Vector2 Place, Vector2 Heading, KerbUse Use)
{
    /// <summary>Direction towards the pavement.</summary>
    internal Vector2 Right => new(Heading.Y, -Heading.X);
}
