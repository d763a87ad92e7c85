/*
 * Comes with each SwitchFocusObject event; ShopMode uses only the position.
 */
namespace Veyra.Gameplay.Modules.BigWorld;

public enum WeaponStoreArea { LeftCabinet, RightCabinet, BackWall }
