using Veyra.Config;

namespace Veyra.World.Cameras;

/// Leads from the manager's modes to the player's own view. Both steer the same camera, so neither has to hand it over.
public static class CameraControlBridge
{
    /// How far above a vehicle's middle the camera looks, when the tables don't say it.
    const float VehicleHeight = 1.5f;

    static readonly Dictionary<CameraMode, TpsCameraConfig> configs = [];

    /// He has entered the world: on foot, at the wheel and dead he has his own view.
    public static bool IsUse { get; set; }

    /// His view is on.
    public static bool IsEnableTpsCamera { get; private set; }

    public static CameraMode CurCameraMode { get; private set; }

    /// What his view follows.
    public static Transform? BindPart { get; private set; }

    public static TpsCameraDriveConfig DriveConfig { get; private set; } = new();

    public static TpsCameraHangUpConfig HangUpConfig { get; private set; } = new();

    /// The sight that he looks through, in the table Ads.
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

    /// Shakes the player's own view.
    public static void ShakeCamera(CameraShakerConfig config, Action? onComplete) => Controller.Shake(config, onComplete);

    /// His view is behind him, however he stands now.
    public static void GoBehind(Transform player) => Controller.LookAlong(player.WorldAngles.Y);

    /// <summary>The player's view turns to a place, unless the player turns it elsewhere.</summary>
    public static void TurnTo(Vector3 place) => Controller.TurnTo(place);

    /// Where his view looks from.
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
    }

    internal static void DisableTpsCamera()
    {
        CurCameraMode = CameraMode.None;
        IsEnableTpsCamera = Controller.IsEnabled = false;
        EventManager.Unsubscribe(CameraEvents.ToggleAdsMode, OnToggleAdsMode);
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
