namespace City.Streets;

/// Room for a car at the kerb. Arm is the end of the road from which one gets there.
sealed record KerbPlace(Arm Arm, Vector2 Place, Vector2 Heading, KerbUse Use)
{
    /// Towards the pavement.
    internal Vector2 Right => new(Heading.Y, -Heading.X);
}
