/*
 * Holds the pivot, arm length and tween with which IndoorMode places the camera, and its
 * components' settings.
 */
using Engine.Assets;

namespace Veyra.World.Cameras;

public sealed class IndoorCameraConfig : DataAsset
{
    public Vector3 pivotLocalPosition = new(0.2f, 1.6f, 0);
    public float armLength = 2.2f;
    public TweenParam targetSwitchTweenParam = new();
    public CameraFollowTargetConfig cameraFollowTargetConfig = new();
    public CameraOcclusionDetectionConfig cameraOcclusionDetectionConfig = new();
}
