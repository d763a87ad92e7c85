using Veyra.Config;

namespace Veyra.World.Cameras;

/// <summary>
/// Connects the modes of <see cref="CameraManager"/> with the player's own view, <see cref="TPSCameraController"/>. Both move the same
/// camera.
/// </summary>
public static class CameraControlBridge
{
    /// <summary>Height in metres above a vehicle's origin that the camera looks at, if the tables don't set it.</summary>
    const float VehicleHeight = 1.5f;

    static readonly Dictionary<CameraMode, TpsCameraConfig> configs = [];

    /// <summary>
    /// True once the player has entered the world. The player's own view is then used on foot, in vehicles and after death.
    /// </summary>
    public static bool IsUse { get; set; }

    /// <summary>True while the player's own view is active.</summary>
    public static bool IsEnableTpsCamera { get; private set; }

    public static CameraMode CurCameraMode { get; private set; }

    /// <summary>Transform that the view follows.</summary>
    public static Transform? BindPart { get; private set; }

    public static TpsCameraDriveConfig DriveConfig { get; private set; } = new();

    public static TpsCameraHangUpConfig HangUpConfig { get; private set; } = new();

    /// <summary>Row of the current scope in the table Ads.</summary>
    public static int AdsId { get; private set; }

    static TPSCameraController Controller => TPSCameraController.Instance;

    public static async Task LoadConfig()
    {
        var isMobile = Define.platformType == EPlatformType.Mobile;
        configs[CameraMode.ThirdPerson] =
            await CameraManager.LoadConfig<TpsCameraConfig>(isMobile ? "TpsNormalCameraConfig_Mobile" : "TpsNormalCameraConfig_Pc");
        DriveConfig = await CameraManager.LoadConfig<TpsCameraDriveConfig>("TpsDriveCameraToalConfig");
        configs[CameraMode.Vehicle] = DriveConfig.CameraConfig;
        HangUpConfig = await CameraManager.LoadConfig<TpsCameraHangUpConfig>("TpsHangUpCameraConfig");
        configs[CameraMode.HangUp] = HangUpConfig.CameraConfig;
    }

    /// <summary>Shakes the player's own view.</summary>
    public static void ShakeCamera(CameraShakerConfig config, Action? onComplete) => Controller.Shake(config, onComplete);

    /// <summary>Moves the view behind the player at once.</summary>
    public static void GoBehind(Transform player) => Controller.LookAlong(player.WorldAngles.Y);

    /// <summary>
    /// Turns the view to a position at once. Only for players who have just been moved or have seen a film: all others turn it themselves.
    /// </summary>
    public static void LookTo(Vector3 place)
    {
        var way = place - GetFollowTargetPos();
        Controller.LookAlong(MathF.Atan2(way.X, way.Z) * Angles.ToDegrees);
    }

    /// <summary>Returns the position that the view follows.</summary>
    public static Vector3 GetFollowTargetPos()
    {
        var position = (BindPart.Alive() ?? PlayerManager.PlayerTransform)?.Position ?? Vector3.Zero;
        if (CurCameraMode != CameraMode.Vehicle)
            return position;
        var row = FilmedPlayer.Vehicle is { } vehicle ? ConfigLoader.VehicleBaseMap.GetValueOrDefault(vehicle.ConfigId) : null;
        return position + Vector3.UnitY * (row?.vehiclePivotUpOffset ?? VehicleHeight);
    }

    internal static void OnEnableTpsCamera(CameraMode mode)
    {
        if (mode == CameraMode.Vehicle && FilmedPlayer.Vehicle == null)
        {
            CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
            return;
        }
        CurCameraMode = mode;
        Controller.CurrentCameraConfig = configs.GetValueOrDefault(mode) ?? new TpsCameraConfig();
        if (IsEnableTpsCamera)
            return;
        CameraManager.CameraKit.RigBrain.BlendFromHere();
        IsEnableTpsCamera = Controller.IsEnabled = true;
        EventManager.Subscribe(CameraEvents.ToggleAdsMode, OnToggleAdsMode);
        if (FilmedPlayer.Weapon.IsDownSights)
            OnToggleAdsMode(true);
    }

    internal static void DisableTpsCamera()
    {
        CurCameraMode = CameraMode.None;
        IsEnableTpsCamera = Controller.IsEnabled = false;
        EventManager.Unsubscribe(CameraEvents.ToggleAdsMode, OnToggleAdsMode);
        // The player may lower the gun while another view is active.
        if (FilmedPlayer.Weapon.IsDownSights)
            OnToggleAdsMode(false);
    }

    internal static void SetTarget(Transform target, bool isForce)
    {
        var part = target.Object.Tag == "Player" ? target.FindDeep("CameraRoot") ?? target : target;
        if (part == BindPart && !isForce)
            return;
        BindPart = part;
        Controller.ChangeTarget(target, isForce);
    }

    static void OnToggleAdsMode(bool isAds)
    {
        if (isAds && FilmedPlayer.Weapon is not { IsRanged: true, AdsId: > 0 })
            return;
        if (isAds)
        {
            InputManager.EnterMode<AdsMode>();
            AdsId = FilmedPlayer.Weapon.AdsId;
        }
        else
            InputManager.ExitMode<AdsMode>();
        EventManager.SendEvent(CameraEvents.ToggleAdsModeAim, isAds);
    }
}
