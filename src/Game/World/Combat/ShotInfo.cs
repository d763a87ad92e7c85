namespace Veyra.World.Combat;

/// So many rounds have left the weapon in this place of the belt.
public readonly record struct ShotInfo(ulong ShooterNetId, int WeaponCellIndex, int Quantity);
