namespace Veyra.Server;

/// <summary>A free place at a kerb where a vehicle can be set down. The turn is in degrees.</summary>
sealed record Kerb(float X, float Z, float Turn)
{
    /// <summary>Vehicles are set down a little above the ground.</summary>
    internal Vector3 Place => new(X, 0.2f, Z);
}
