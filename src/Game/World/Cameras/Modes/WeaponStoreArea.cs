/*
 * Names the cabinets and the wall of a weapon store.
 */
namespace Veyra.World.Cameras;

public enum WeaponStoreArea { LeftCabinet, RightCabinet, BackWall }
