namespace Veyra.World.Vehicles;

/// How somebody of the city drives at what he is after. On the lanes it is always the first.
public enum VehicleDriverStyle
{
    NormalCloseToTarget,
    CollideToTarget,
    OvertakeToTarget,
    StopTarget,
    StopTargetForward,
}
