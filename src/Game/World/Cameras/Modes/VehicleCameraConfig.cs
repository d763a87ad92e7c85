using Engine.Assets;

namespace Veyra.World.Cameras;

public sealed class VehicleCameraConfig : DataAsset
{
    public Vector3 pivotLocalPosition = new(0, 1.5f, 0);
    public float fov = 55;

    /// For a vehicle that the table doesn't know.
    public float armLength = 6;
    public float verticalAngleAfterSwitch = 12;
    public TweenParam switchTweenParam = new();

    /// What boosting may widen the view to.
    public float nOSBoostMaxFOV = 80;
    public CameraFollowVehicleConfig cameraFollowVehicleConfig = new();
    public CameraOcclusionDetectionConfig cameraOcclusionDetectionsConfig = new();
}
