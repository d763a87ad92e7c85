using CitySim.Weapons;

namespace CitySim.Gameplay;

/// A gun that lies there for the player to take.
public struct ItemComponent(WeaponType weaponType) : IComponent
{
    public WeaponType WeaponType = weaponType;
}
