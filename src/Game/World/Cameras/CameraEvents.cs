/*
 * Holds the shared events through which other code and the cameras reach each other without direct
 * references. Each event exists once for the whole program, and its type arguments fix what a
 * sender must pass and a listener receives. CameraFollowComp, for example, listens to
 * CameraTargetSwitched through the Listen method of its base class.
 */
using System.Numerics;
using Engine.Physics;

namespace Veyra.World.Cameras;

/// <summary>Events that control the cameras.</summary>
public static class CameraEvents
{
    public static readonly Event<Transform> AddVibrateSource = new("AddVibrateSource");
    public static readonly Event<Transform> RemoveVibrateSource = new("RemoveVibrateSource");
    /// <summary>
    /// CameraFollowComp answers by dropping its smoothed position, so the distance between the old
    /// and the new target isn't added to the camera's position.
    /// </summary>
    public static readonly Event<Transform> CameraTargetSwitched = new("CameraTargetSwitched");
    public static readonly Event<Vector2> SetCameraMoveDirection = new("SetCameraMoveDirection");
    /// <summary>
    /// The payload may be null, so listeners must handle having no collider.
    /// </summary>
    public static readonly Event<BoxCollider?> SetExclusionCollider = new("SetExclusionCollider");
    public static readonly Event<bool> SetRotateLenSwitch = new("SetRotateLenSwitch");
    public static readonly Event<bool> SwitchAimAssist = new("SwitchAimAssist");
    public static readonly Event SwitchCameraView = new("SwitchCameraView");
    public static readonly Event<Vector3, WeaponStoreArea> SwitchFocusObject = new("SwitchFocusObject");
    public static readonly Event<WeaponStoreLens> SwitchLens = new("SwitchLens");
    public static readonly Event SwitchToSecurityCheckLens = new("SwitchToSecurityCheckLens");
    public static readonly Event SwitchToTakePhotoLens = new("SwitchToTakePhotoLens");
    public static readonly Event<bool> ToggleAdsMode = new("ToggleAdsMode");
    public static readonly Event<bool> ToggleAdsModeAim = new("ToggleAdsModeAim");
    public static readonly Event<bool> ToggleBaseAim = new("ToggleBaseAim");
    public static readonly Event<bool> ToggleDirectOcclusionDetection = new("ToggleDirectOcclusionDetection");
    public static readonly Event<float> VehicleFOVDeltaUpdate = new("VehicleFOVDeltaUpdate");
    public static readonly Event<Vector2> WeaponRecoiled = new("WeaponRecoiled");
}
