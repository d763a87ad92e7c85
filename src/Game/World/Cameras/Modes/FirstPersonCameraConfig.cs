using Engine.Assets;

namespace Veyra.World.Cameras;

public sealed class FirstPersonCameraConfig : DataAsset
{
    public Vector3 pivotLocalPosition = new(0, 1.62f, 0.1f);
    public float armLength;
    public float fov = 60;

    /// <summary>Layers that are hidden in this view, such as the player's own body.</summary>
    public string[] cullingMask = ["Player"];
    public float verticalAngleAfterSwitch;
    public TweenParam targetSwitchTweenParam = new();
    public CameraBreathConfig cameraBreathConfig = new();
    public CameraFollowTargetConfig CameraFollowTargetConfig = new();
}
