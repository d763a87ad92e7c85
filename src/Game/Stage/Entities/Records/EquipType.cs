/*
 * EquipmentCompData tells these apart by which cell index isn't negative, checking in this order.
 */
namespace Veyra.Stage.Entities;

public enum EquipType { Weapon, Throw, Hold }
