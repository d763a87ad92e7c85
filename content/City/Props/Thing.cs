namespace City.Props;

/// <summary>One copy of a model, with the model's name. A thing with a number is a vehicle that belongs to the server.</summary>
readonly record struct Thing(string Model, Vector3 Place, float Turn, float Scale = 1, int First = 0xFFFFFF, int Second = 0xFFFFFF,
    int Number = 0)
{
    internal static float TurnTo(Vector2 direction) => MathF.Atan2(direction.X, direction.Y) * Angles.ToDegrees;
}
