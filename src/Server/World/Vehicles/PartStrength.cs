namespace Veyra.Server.World;

/// <summary>The remaining strength of one part of a vehicle's body.</summary>
/// <param name="Part">Row of the table VehiclePart.</param>
/// <param name="Strength">Strength that is left, in the units of that table's column maxHp.</param>
readonly record struct PartStrength(int Part, int Strength);
