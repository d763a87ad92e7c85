namespace Veyra.Server;

/// A car at the kerb, as the builder has put it into the city. Its model is the name of a template; the turn is in degrees.
sealed record Standing(int Number, string Model, float X, float Y, float Z, float Turn, int[] Colors)
{
    internal Vector3 Place => new(X, Y, Z);
}
