namespace City.Props;

/// One of many copies of a model, by the model's name.
readonly record struct Thing(string Model, Vector3 Place, float Turn, float Scale = 1, int First = 0xFFFFFF, int Second = 0xFFFFFF)
{
    internal static float TurnTo(Vector2 direction) => MathF.Atan2(direction.X, direction.Y) * Angles.ToDegrees;
}
