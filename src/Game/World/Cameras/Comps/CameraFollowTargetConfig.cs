namespace Veyra.World.Cameras;

public sealed class CameraFollowTargetConfig : CameraFollowConfig
{
    /// <summary>Limits the camera to angles around the target's direction.</summary>
    public bool enableHorizontalClamp;
    public float minHorizontalAngle = -90;
    public float maxHorizontalAngle = 90;

    /// <summary>Lets the camera return behind the target, at the rate <see cref="autoReturnSpeed"/> per second.</summary>
    public bool enableAutoReturn;
    public float autoReturnSpeed = 2;
}
