using CitySim.Weapons;

namespace CitySim.Gameplay;

/// <summary>A weapon that the player can pick up.</summary>
public struct ItemComponent(WeaponType weaponType) : IComponent
{
    public WeaponType WeaponType = weaponType;
}
