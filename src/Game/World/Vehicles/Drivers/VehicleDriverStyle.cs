namespace Veyra.World.Vehicles;

/// <summary>How an NPC drives towards the target of a chase.</summary>
public enum VehicleDriverStyle
{
    NormalCloseToTarget,
    CollideToTarget,
    OvertakeToTarget,
    StopTarget,
    StopTargetForward,
}
