/*
 * Supplies the automatic turn behind a vehicle, blending its movement with the way it points. Yaw
 * follows faster at higher speed, while pitch returns at its own constant rate.
 */
namespace Veyra.World.Cameras;

/// <summary>Follows the player's vehicle and turns to its direction of movement.</summary>
public sealed class CameraFollowVehicleComp(CameraKit cameraKit, CameraFollowVehicleConfig config) : CameraFollowComp(cameraKit, config)
{
    /// <summary>
    /// The automatic turn relies on this check, as it uses the vehicle without testing for null.
    /// </summary>
    protected override bool CanTurn => FilmedPlayer.Vehicle != null;

    protected override void RotateCameraAutomatically(Transform target)
    {
        var vehicle = FilmedPlayer.Vehicle!;
        var speed = vehicle.Velocity.Length();
        var way = CameraMath.Direction(vehicle.Velocity);
        var ahead = vehicle.Transform.Forward;
        // In reverse the forward direction is negated, so it supports the direction of movement
        // instead of cancelling it.
        var heading = way + ahead * (config.carForwardDirectionCameraFollowWeight * (Vector3.Dot(ahead, way) < 0 ? -1 : 1));
        var goal = Angles.FromRotation(Angles.Looking(heading with { Y = 0 }, Vector3.UnitY)).Y;
        var now = cameraKit.CameraTrans.WorldAngles;
        // At 10 metres per second the default rate is 1.2; the cap of 2.5 is reached at about 21.
        var turning = Math.Min(speed * config.vehicleCamYawRotSpeedPara, config.autoRotVerticalThreshold);
        Turn(Angles.Difference(now.Y, goal) * Smooth.Share(turning, Time.Delta),
            Angles.Difference(now.X, config.autoRotVerticalAngle) * Smooth.Share(config.autoRotVerticalAngleSpeed, Time.Delta));
    }
}
