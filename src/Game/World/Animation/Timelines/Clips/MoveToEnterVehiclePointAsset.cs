using System.Numerics;
using Engine.Animation;

namespace Veyra.World.Animation;

/// <summary>Moves the local player to the point beside the vehicle where boarding begins.</summary>
public sealed class MoveToEnterVehiclePointAsset : TimelineClipAsset
{
    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new MoveToEnterVehiclePointClip();

    sealed class MoveToEnterVehiclePointClip : MovingClip
    {
        protected override (Vector3 Place, Quaternion Turn)? FindTarget(PlayerController player) =>
            player.InteractCompNew.DrivingComp is { DrivingVehicle: { } vehicle } driving
                ? Of(vehicle.vehicleEnterPoints[(int)driving.SittingPosition]) : null;
    }
}
