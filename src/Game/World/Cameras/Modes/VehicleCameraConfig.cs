/*
 * Holds the settings of VehicleMode. The arm length isn't among them, as it comes from the
 * vehicle's entry in VehicleBaseMap.
 */
using Engine.Assets;

namespace Veyra.World.Cameras;

public sealed class VehicleCameraConfig : DataAsset
{
    public Vector3 pivotLocalPosition = new(0, 1.5f, 0);
    /// <summary>
    /// Field of view on enabling the mode, and its lower limit during boosts.
    /// </summary>
    public float fov = 55;
    public float verticalAngleAfterSwitch = 12;
    public TweenParam switchTweenParam = new();

    /// <summary>Largest field of view in degrees while boosting.</summary>
    public float nOSBoostMaxFOV = 80;
    public CameraFollowVehicleConfig cameraFollowVehicleConfig = new();
    public CameraOcclusionDetectionConfig cameraOcclusionDetectionsConfig = new();
}
