/*
 * Supplies the goal of the move, which MovingClip queries each frame and blends towards from the
 * player's starting pose.
 */
using System.Numerics;
using Engine.Animation;

namespace Veyra.World.Animation;

/// <summary>Moves the local player to the chosen seat of the vehicle.</summary>
public sealed class MoveToTargetVehicleSeatAsset : TimelineClipAsset
{
    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new MoveToTargetVehicleSeatClip();

    sealed class MoveToTargetVehicleSeatClip : MovingClip
    {
        /// <summary>
        /// Null without a vehicle, so that frame moves nobody. SittingPosition is used directly as
        /// the index into seats.
        /// </summary>
        protected override (Vector3 Place, Quaternion Turn)? FindTarget(PlayerController player) =>
            player.InteractCompNew.DrivingComp is { DrivingVehicle: { } vehicle } driving
                ? Of(vehicle.seats[(int)driving.SittingPosition].Transform) : null;
    }
}
