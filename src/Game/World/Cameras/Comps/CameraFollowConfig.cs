namespace Veyra.World.Cameras;

/// Degrees, and seconds.
public abstract class CameraFollowConfig : CameraCompConfigBase
{
    /// Without a touch of the mouse for so long, the camera turns by itself.
    public float timeWaitUntilTransferState = 3;

    /// For a movement over a hundredth of the screen.
    public float cameraHorizontalSpeed = 1.4f;
    public float cameraVerticalSpeed = 0.65f;
    public float minVerticalAngle = -45;
    public float maxVerticalAngle = 65;
    public float followSmoothTime = 0.12f;
}
