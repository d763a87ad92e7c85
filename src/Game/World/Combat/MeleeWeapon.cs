namespace Veyra.World.Combat;

/// <summary>A weapon for striking, such as a bat.</summary>
public sealed class MeleeWeapon(Controller owner, int slotIndex, WeaponData data) : ModelWeapon(owner, slotIndex, data);
