using Engine.Assets;

namespace Veyra.World.Cameras;

public sealed class FreeModeCameraConfig : DataAsset
{
    /// <summary>Speed in metres per second.</summary>
    public float moveSpeed = 8;

    /// <summary>Degrees by which the camera turns when the mouse moves over a hundredth of the screen.</summary>
    public float rotateSpeed = 1.4f;
    public float minVerticalAngle = -85;
    public float maxVerticalAngle = 85;

    /// <summary>Change of the field of view in degrees for each step of the mouse wheel.</summary>
    public float zoomSpeed = -4;

    /// <summary>
    /// Factor from 0 to 1 for the change by <see cref="zoomSpeed"/>. Despite its name, nothing is spread over several frames.
    /// </summary>
    public float zoomSmoothParameter = 0.8f;

    /// <summary>Distance in metres that the camera keeps from walls.</summary>
    public float colliderRadius = 0.3f;
}
