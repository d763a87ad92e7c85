namespace Veyra.World.Combat;

/// <summary>The bare hands.</summary>
public sealed class HandleWeapon(Controller owner, int slotIndex) : Weapon(owner, slotIndex, null);
