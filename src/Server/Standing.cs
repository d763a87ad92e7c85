namespace Veyra.Server;

/// <summary>A parked car that the builder has put into the city. The model is the name of a template; the turn is in degrees.</summary>
sealed record Standing(int Number, string Model, float X, float Y, float Z, float Turn, int[] Colors)
{
    internal Vector3 Place => new(X, Y, Z);
}
