namespace Veyra.World.Cameras;

/// <summary>Settings of a following camera. Angles are in degrees, times in seconds.</summary>
public abstract class CameraFollowConfig : CameraCompConfigBase
{
    /// <summary>Seconds without mouse input after which the camera turns by itself.</summary>
    public float timeWaitUntilTransferState = 3;

    /// <summary>Degrees by which the camera turns when the mouse moves over a hundredth of the screen.</summary>
    public float cameraHorizontalSpeed = 1.4f;
    public float cameraVerticalSpeed = 0.65f;
    public float minVerticalAngle = -45;
    public float maxVerticalAngle = 65;
    public float followSmoothTime = 0.12f;
}
