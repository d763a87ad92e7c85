using Engine.Assets;

namespace Veyra.World.Cameras;

/// How a shop is looked at from its counter. Metres, degrees, degrees a second.
public class ShopCameraConfig : DataAsset
{
    /// In the shop's space.
    public Vector3 initCameraPivotPosition = new(0, 1.6f, 0);

    /// Pitch, and yaw from the way the shop faces.
    public Vector2 initCameraRotation = new(5, 180);
    public float initArmLength = 1.5f;
    public TweenParam switchTweenParam = new() { duration = 0.8f };

    /// From the first view.
    public float minVerticalAngle = -15;
    public float maxVerticalAngle = 15;
    public float minHorizontalAngle = -35;
    public float maxHorizontalAngle = 35;
    public float verticalMoveSpeed = 25;
    public float horizontalMoveSpeed = 45;
    public TweenParam onFocusTweenParam = new() { duration = 0.4f };
}
