using Engine.Assets;
using Engine.Cameras;
using Engine.Drawing;
using Veyra.Protocol;

namespace Veyra.World.Cameras;

/// <summary>
/// Switches between camera modes and sets the camera's target. On foot, in vehicles and after death the player's view comes from <see
/// cref="TPSCameraController"/>, if <see cref="CameraControlBridge.IsUse"/> is set. All other views are modes of their own. In mode None
/// another camera provides the picture.
/// </summary>
public sealed class CameraManager : MonoManager<CameraManager>
{
    readonly Dictionary<CameraMode, CameraModeBase> cameraModes = [];
    CameraKit cameraKit = null!;
    CameraMode currentMode, lastMode;

    /// <summary>The target that the current mode was given.</summary>
    Transform? target;

    public static CameraKit CameraKit => p_instance!.cameraKit;

    public static CameraMode CurrentMode => p_instance!.currentMode;

    public static CameraMode LastMode => p_instance!.lastMode;

    /// <summary>The current mode; null if it has no implementation.</summary>
    public static CameraModeBase? CurrentModeImpl => GetCameraMode(CurrentMode);

    public static CameraModeBase? LastModeImpl => GetCameraMode(LastMode);

    public static DeathMode Death => (DeathMode)GetCameraMode(CameraMode.Death)!;

    /// <summary>True while the camera is under water.</summary>
    public static bool IsUnderWater { get; private set; }

    /// <summary>Name of the camera below this manager's object that <see cref="CameraMode.SwitchCamera"/> shows.</summary>
    public static string? SwitchCameraName { get; set; }

    /// <summary>The mode to update; null while the player's own view is active.</summary>
    CameraModeBase? Running => CameraControlBridge.IsEnableTpsCamera ? null : cameraModes.GetValueOrDefault(currentMode);

    public static CameraModeBase? GetCameraMode(CameraMode mode) => p_instance!.cameraModes.GetValueOrDefault(mode);

    public static void SwitchCameraMode(CameraMode mode)
    {
        var manager = p_instance!;
        var isPlayersView = CameraControlBridge.IsUse && (mode is CameraMode.ThirdPerson or CameraMode.Vehicle or CameraMode.HangUp
            || mode == CameraMode.Death && Death.Murderer == null);
        if (mode == manager.currentMode && isPlayersView == CameraControlBridge.IsEnableTpsCamera)
            return;
        if (!CameraControlBridge.IsEnableTpsCamera)
            CurrentModeImpl?.OnDisable();
        else if (!isPlayersView)
            CameraControlBridge.DisableTpsCamera();
        manager.lastMode = manager.currentMode;
        manager.currentMode = mode;
        manager.target = null;
        manager.cameraKit.Camera.Object.IsActive = mode != CameraMode.None;
        manager.cameraKit.TransitionDone |= isPlayersView;
        if (isPlayersView)
            CameraControlBridge.OnEnableTpsCamera(mode == CameraMode.Death ? CameraMode.ThirdPerson : mode);
        else
            CurrentModeImpl?.OnEnable();
    }

    /// <summary>
    /// Sets the target. With <paramref name="isForce"/> the view changes at once; otherwise it may move there. Does nothing if the mode has
    /// this target already.
    /// </summary>
    public static void SwitchTarget(Transform target, bool needTransition, bool isForce)
    {
        if (CameraControlBridge.IsUse)
            CameraControlBridge.SetTarget(target, isForce);
        var manager = p_instance!;
        if (target == manager.target)
            return;
        manager.target = target;
        if (CameraControlBridge.IsEnableTpsCamera)
            CameraKit.SetTarget(target);
        else
            CurrentModeImpl?.SwitchTarget(target, needTransition);
    }

    public static void SetTarget(Transform target)
    {
        if (CameraControlBridge.IsUse)
            CameraControlBridge.SetTarget(target, false);
        if (target != CameraKit.CurrTarget)
            CameraKit.SetTarget(target);
    }

    /// <summary>Shakes the camera if the player is on foot.</summary>
    public static void ShakeCamera(CameraShakerConfig config, Action? onComplete = null)
    {
        if (CurrentMode != CameraMode.ThirdPerson)
            return;
        if (CameraControlBridge.IsEnableTpsCamera)
            CameraControlBridge.ShakeCamera(config, onComplete);
        else
            (CurrentModeImpl as ThirdPersonMode)?.ShakeCamera(config, onComplete);
    }

    /// <summary>Sets how the picture blends from one camera to another.</summary>
    public static void SetDefaultBlend(float time, BlendStyle style) => CameraKit.RigBrain.DefaultBlend = new CameraBlend(style, time);

    /// <summary>Loads camera settings. Returns the default ones if the file is missing.</summary>
    internal static async Task<T> LoadConfig<T>(string name) where T : DataAsset, new()
    {
        var path = $"Config/CameraConfig/{name}.asset";
        if (await LoaderManager.LoadAssetAsync<T>(path) is { } config)
            return config;
        MLog.Error?.Log(LogModule.Camera + "CameraManager.LoadConfig: " + path + " can't be loaded, using the default settings");
        return new T();
    }

    protected override async Task OnInit()
    {
        var eye = new SceneObject("MainCamera", Transform) { Tag = "MainCamera" };
        eye.Add<Camera>().IsEnabled = false;
        cameraKit = new CameraKit(eye.Add<CameraBrain>(), Transform);
        var view = new SceneObject("TPSCameraController", Transform, active: false);
        view.Add<TPSCameraController>().IsEnabled = false;
        view.IsActive = true;
        await cameraKit.OnInit();
        BodyPartsMap.FindEye = static () => IsInstanced ? CameraKit.CameraTrans : null;
        AddMode(CameraMode.ThirdPerson, new ThirdPersonMode(cameraKit));
        AddMode(CameraMode.FirstPerson, new FirstPersonMode(cameraKit));
        AddMode(CameraMode.Vehicle, new VehicleMode(cameraKit));
        AddMode(CameraMode.VehicleInAppendix, new FittingMode(cameraKit));
        AddMode(CameraMode.FirstPersonVehicle, new FirstPersonVehicleMode(cameraKit));
        AddMode(CameraMode.Dialogue, new DialogueMode(cameraKit));
        AddMode(CameraMode.Indoor, new IndoorMode(cameraKit));
        AddMode(CameraMode.Cutscene, new CutSceneMode(cameraKit));
        AddMode(CameraMode.Free, new FreeMode(cameraKit));
        AddMode(CameraMode.Fixed, new FixedMode(cameraKit));
        AddMode(CameraMode.RoleCreate, new RoleCreateCameraMode(cameraKit));
        AddMode(CameraMode.WeaponStore, new WeaponStoreMode(cameraKit));
        AddMode(CameraMode.CoffeeShop, new CoffeeShopMode(cameraKit));
        AddMode(CameraMode.ConvenienceStore, new ConvenienceStoreMode(cameraKit));
        AddMode(CameraMode.Restaurant, new RestaurantMode(cameraKit));
        AddMode(CameraMode.Death, new DeathMode(cameraKit));
        AddMode(CameraMode.Entrance, new EntranceMode(cameraKit));
        AddMode(CameraMode.DefaultStore, new DefaultStoreMode(cameraKit));
        AddMode(CameraMode.SwitchCamera, new SwitchCameraMode(cameraKit));
        Listen(EntityEvents.SetMurderer, Death.SetMurderer);
        Listen(SceneCmd.UpdatePlayerTaskSettleInfo, static _ => Death.OnMissionFailed());
        await Task.WhenAll(cameraModes.Values.Select(static mode => mode.OnInit()));
    }

    protected override void OnUpdate(float deltaTime) => Running?.OnUpdate();

    protected override void OnFixedUpdate() => Running?.OnFixedUpdate();

    protected override void OnLateUpdate()
    {
        Running?.OnLateUpdate();
        CheckCameraState();
    }

    void CheckCameraState()
    {
        var isUnderWater = PlayerManager.Controller.Alive()?.WaterDetectionComp is { InWaterDepth: > 0 } water
            && cameraKit.RigBrain.Transform.Position.Y < water.WaterSurfaceHeight;
        if (isUnderWater == IsUnderWater)
            return;
        IsUnderWater = isUnderWater;
        if (isUnderWater)
            AudioManager.CameraEnterWater();
        else
            AudioManager.CameraExitWater();
    }

    void AddMode(CameraMode mode, CameraModeBase impl) => cameraModes[mode] = impl;
}
