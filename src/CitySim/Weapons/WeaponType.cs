/*
 * Selects the magazine, times and spread in WeaponData.Of; Default has MaxAmmo 0.
 */
namespace CitySim.Weapons;

public enum WeaponType { Default, Revolver, TommyGun }
