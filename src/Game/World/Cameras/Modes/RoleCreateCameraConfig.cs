/*
 * Holds the four shots of RoleCreateCameraMode; the tween applies only to moves between body and
 * head.
 */
using Engine.Assets;

namespace Veyra.World.Cameras;

/// <summary>The views for creating a character.</summary>
public sealed class RoleCreateCameraConfig : DataAsset
{
    public CameraShot onBody = new();
    public CameraShot onHead = new();
    public CameraShot takePhoto = new();
    public CameraShot securityCheck = new();
    public TweenParam switchLensTweenParam = new();
}
