namespace Veyra.World.Combat;

/// Bare hands.
public sealed class HandleWeapon(Controller owner, int slotIndex) : Weapon(owner, slotIndex, null);
