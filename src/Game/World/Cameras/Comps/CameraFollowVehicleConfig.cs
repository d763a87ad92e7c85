namespace Veyra.World.Cameras;

public sealed class CameraFollowVehicleConfig : CameraFollowConfig
{
    /// How it looks down on the road, and the share of the way there in a second.
    public float autoRotVerticalAngle = 12;
    public float autoRotVerticalAngleSpeed = 2;

    /// Where the bonnet points counts so much beside where the car goes.
    public float carForwardDirectionCameraFollowWeight = 1;

    /// The share of the way in a second for each metre a second, and the most that it may be.
    public float vehicleCamYawRotSpeedPara = 0.12f;
    public float autoRotVerticalThreshold = 2.5f;
}
