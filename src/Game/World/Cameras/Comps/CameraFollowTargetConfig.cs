namespace Veyra.World.Cameras;

public sealed class CameraFollowTargetConfig : CameraFollowConfig
{
    /// Keeps the view within angles from the way the target faces.
    public bool enableHorizontalClamp;
    public float minHorizontalAngle = -90;
    public float maxHorizontalAngle = 90;

    /// Turns back behind the target by this share of the way in a second.
    public bool enableAutoReturn;
    public float autoReturnSpeed = 2;
}
