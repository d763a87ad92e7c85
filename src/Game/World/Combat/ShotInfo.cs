namespace Veyra.World.Combat;

/// <summary>Number of rounds fired from the weapon in a slot.</summary>
public readonly record struct ShotInfo(ulong ShooterNetId, int WeaponCellIndex, int Quantity);
