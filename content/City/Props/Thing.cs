namespace City.Props;

/// One of many copies of a model, by the model's name. What has a number is a vehicle, which the server keeps.
readonly record struct Thing(string Model, Vector3 Place, float Turn, float Scale = 1, int First = 0xFFFFFF, int Second = 0xFFFFFF,
    int Number = 0)
{
    internal static float TurnTo(Vector2 direction) => MathF.Atan2(direction.X, direction.Y) * Angles.ToDegrees;
}
