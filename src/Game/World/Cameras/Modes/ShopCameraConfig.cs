using Engine.Assets;

namespace Veyra.World.Cameras;

/// <summary>Settings for the view in a shop. Lengths are in metres, angles in degrees, speeds in degrees per second.</summary>
public class ShopCameraConfig : DataAsset
{
    /// <summary>Pivot in the shop's local space.</summary>
    public Vector3 initCameraPivotPosition = new(0, 1.6f, 0);

    /// <summary>Pitch, and yaw relative to the shop's direction.</summary>
    public Vector2 initCameraRotation = new(5, 180);
    public float initArmLength = 1.5f;
    public TweenParam switchTweenParam = new() { duration = 0.8f };

    /// <summary>Limits of the camera's angles, relative to the first view.</summary>
    public float minVerticalAngle = -15;
    public float maxVerticalAngle = 15;
    public float minHorizontalAngle = -35;
    public float maxHorizontalAngle = 35;
    public float verticalMoveSpeed = 25;
    public float horizontalMoveSpeed = 45;
    public TweenParam onFocusTweenParam = new() { duration = 0.4f };
}
