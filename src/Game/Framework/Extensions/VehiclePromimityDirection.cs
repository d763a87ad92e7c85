/*
 * Four sectors of 90 degrees, told apart by VectorEx.GetProximityDirection.
 */
namespace Veyra.Gameplay.Extension;

public enum VehiclePromimityDirection { Front, Rear, Left, Right }
