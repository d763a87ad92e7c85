/*
 * Holds the distances, angle limits and tweens of ThirdPersonMode and the settings of its
 * components.
 */
using Engine.Assets;

namespace Veyra.World.Cameras;

public sealed class ThirdPersonCameraConfig : DataAsset
{
    public Dictionary<CameraDistanceMode, CameraDistance> distances = [];
    public TweenParam distanceSwitchTweenParam = new() { duration = 0.3f };
    public float minVerticalAngle = -45;
    public float maxVerticalAngle = 65;
    public float verticalAngleAfterSwitch = 8;
    public TweenParam switchTweenParam = new();

    /// <summary>Angle in degrees between the camera and the player's direction after leaving a vehicle.</summary>
    public float horizontalAngleAfterSwitchFromVehicle = 30;
    public CameraFollowTargetConfig cameraFollowTargetConfig = new();
    public CameraOcclusionDetectionConfig cameraOcclusionDetectionsConfig = new();
    public CameraShootingConfig cameraShootingConfig = new();
    public CameraVibrateConfig cameraVibrateConfig = new();

    /// <summary>
    /// A mode that is missing from distances or stored as null gives a new CameraDistance with its
    /// defaults, so callers needn't check for null. That object isn't stored, so changes to it are
    /// lost.
    /// </summary>
    internal CameraDistance At(CameraDistanceMode mode) => distances.GetValueOrDefault(mode) ?? new CameraDistance();
}
