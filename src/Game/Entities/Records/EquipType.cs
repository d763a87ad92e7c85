/*
 * Three kinds of equipment; a value never set reads as Weapon.
 */
namespace Veyra.Gameplay.Modules.BigWorld;

public enum EquipType { Weapon, Throw, Hold }
