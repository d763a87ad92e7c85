namespace Veyra.Server;

/// A free place at a kerb, where a vehicle may wait. The turn is in degrees.
sealed record Kerb(float X, float Z, float Turn)
{
    /// Vehicles are set down from a little above the ground.
    internal Vector3 Place => new(X, 0.2f, Z);
}
