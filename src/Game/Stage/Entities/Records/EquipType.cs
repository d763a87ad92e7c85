namespace Veyra.World.Entities;

public enum EquipType { Weapon, Throw, Hold }
