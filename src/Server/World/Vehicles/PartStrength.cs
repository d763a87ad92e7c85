namespace Veyra.Server.World;

/// <summary>How much a part of a vehicle's body still stands.</summary>
/// <param name="Part">The row of the table VehiclePart.</param>
readonly record struct PartStrength(int Part, int Strength);
