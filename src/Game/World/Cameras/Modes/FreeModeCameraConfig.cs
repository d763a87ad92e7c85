using Engine.Assets;

namespace Veyra.World.Cameras;

public sealed class FreeModeCameraConfig : DataAsset
{
    /// Metres a second.
    public float moveSpeed = 8;

    /// Degrees for a movement over a hundredth of the screen.
    public float rotateSpeed = 1.4f;
    public float minVerticalAngle = -85;
    public float maxVerticalAngle = 85;

    /// Degrees of the lens for a step of the wheel.
    public float zoomSpeed = -4;

    /// Of a step, what is done at once.
    public float zoomSmoothParameter = 0.8f;

    /// What it keeps from walls.
    public float colliderRadius = 0.3f;
}
