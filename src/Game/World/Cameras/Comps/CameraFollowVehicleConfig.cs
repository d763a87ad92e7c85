namespace Veyra.World.Cameras;

public sealed class CameraFollowVehicleConfig : CameraFollowConfig
{
    /// <summary>Pitch in degrees to which the camera returns.</summary>
    public float autoRotVerticalAngle = 12;

    /// <summary>Rate at which the camera returns to its usual pitch, per second.</summary>
    public float autoRotVerticalAngleSpeed = 2;

    /// <summary>Weight of the vehicle's own direction, compared with its direction of movement.</summary>
    public float carForwardDirectionCameraFollowWeight = 1;

    /// <summary>Rate at which the camera turns with the vehicle, per second, for each metre per second of the vehicle's speed.</summary>
    public float vehicleCamYawRotSpeedPara = 0.12f;

    /// <summary>Maximum rate at which the camera turns with the vehicle, per second.</summary>
    public float autoRotVerticalThreshold = 2.5f;
}
