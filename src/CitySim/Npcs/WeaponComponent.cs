using CitySim.Weapons;

namespace CitySim.Npcs;

/// The gun in somebody's hand. Off while he has put it away.
public readonly struct WeaponComponent(Weapon weapon) : IEnableable
{
    public readonly Weapon Weapon = weapon;
}
