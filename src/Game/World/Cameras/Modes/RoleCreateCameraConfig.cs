using Engine.Assets;

namespace Veyra.World.Cameras;

/// The shots of the scene in which a role is made.
public sealed class RoleCreateCameraConfig : DataAsset
{
    public CameraShot onBody = new();
    public CameraShot onHead = new();
    public CameraShot takePhoto = new();
    public CameraShot securityCheck = new();
    public TweenParam switchLensTweenParam = new();
}
