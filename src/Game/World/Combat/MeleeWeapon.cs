namespace Veyra.World.Combat;

/// Something to strike with.
public sealed class MeleeWeapon(Controller owner, int slotIndex, WeaponData data) : ModelWeapon(owner, slotIndex, data);
