namespace Veyra.World.Cameras;

public sealed class WeaponStoreCameraConfig : ShopCameraConfig
{
    /// <summary>Distances to the weapon in metres, and the movements there.</summary>
    public float onFocusArmLength = 1;
    public TweenParam switchFocusTweenParam = new() { duration = 0.4f };
    public float onCloseUpArmLength = 0.5f;
    public TweenParam switchCloseUpTweenParam = new() { duration = 0.4f };
}
