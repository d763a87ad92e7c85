using CitySim.Weapons;

namespace CitySim.Npcs;

/// <summary>The weapon in a character's hand. Switched off while it is put away.</summary>
public readonly struct WeaponComponent(Weapon weapon) : IEnableable
{
    public readonly Weapon Weapon = weapon;
}
