/*
 * Places the camera relative to a shop and lets the player turn it within limits around that first
 * view. SwitchTarget stores the first yaw, which OnLateUpdate takes as the centre of the
 * horizontal limits. Direction events only store moveDir; OnLateUpdate applies it in each frame.
 * Both this and turning to goods wait until the move to the shop has ended.
 */
namespace Veyra.World.Cameras;

/// <summary>Stands at a shop's counter and turns to the selected goods. People are hidden.</summary>
public abstract class ShopMode<T> : CameraModeBase where T : ShopCameraConfig, new()
{
    Vector2 moveDir;

    /// <summary>Yaw of the first view in degrees.</summary>
    float originalHoriAngle;

    protected ShopMode(CameraKit cameraKit) : base(cameraKit)
    {
        Listen(CameraEvents.SetCameraMoveDirection, direction => moveDir = direction);
        Listen(CameraEvents.SwitchFocusObject, (position, _) => OnSwitchFocusObject(position));
    }

    protected T Config { get; private set; } = new();

    /// <summary>
    /// The asset's name follows from the concrete class: WeaponStoreMode loads
    /// "WeaponStoreCameraConfig". Renaming a subclass therefore means renaming its asset.
    /// </summary>
    public override async Task OnInit() => Config = await CameraManager.LoadConfig<T>(GetType().Name.Replace("Mode", "CameraConfig"));

    public override void OnEnable()
    {
        base.OnEnable();
        // A direction left over from the last visit would otherwise go on turning the camera.
        moveDir = default;
        ShowPeople(false);
    }

    public override void OnDisable()
    {
        if (IsListening)
            ShowPeople(true);
        base.OnDisable();
        cameraKit.StopTweens();
    }

    public override void SwitchTarget(Transform target, bool needTransition)
    {
        // The same yaw that the kit works out from HorizontalAngle below: a shop at 90 with the
        // default 180 gives 270.
        originalHoriAngle = target.WorldAngles.Y + Config.initCameraRotation.Y;
        var placement = new CameraPlacement(Config.initCameraRotation.X, Config.initCameraPivotPosition, Config.initArmLength)
            { HorizontalAngle = Config.initCameraRotation.Y };
        cameraKit.SwitchTarget(target, placement, Config.switchTweenParam);
    }

    public override void OnLateUpdate()
    {
        if (!cameraKit.TargetSwitchDone || moveDir == Vector2.Zero)
            return;
        var camera = cameraKit.CameraTrans;
        var pitch = Angles.Difference(Config.initCameraRotation.X, camera.WorldAngles.X)
            + moveDir.Y * Config.verticalMoveSpeed * Time.Delta;
        // The difference is the signed turn from the first view to the present one. With the
        // defaults, a camera 30 degrees off that moves at full speed for 0.2 seconds gets 30 + 45
        // * 0.2 = 39, which is clamped to 35.
        var yaw = Angles.Difference(originalHoriAngle, camera.WorldAngles.Y) + moveDir.X * Config.horizontalMoveSpeed * Time.Delta;
        camera.WorldAngles = new Vector3(
            Config.initCameraRotation.X + Math.Clamp(pitch, Config.minVerticalAngle, Config.maxVerticalAngle),
            originalHoriAngle + Math.Clamp(yaw, Config.minHorizontalAngle, Config.maxHorizontalAngle),
            0);
    }

    protected virtual void OnSwitchFocusObject(Vector3 position)
    {
        if (cameraKit.TargetSwitchDone)
            cameraKit.TweenCameraRotation(Angles.Looking(position - cameraKit.CameraTrans.Position, Vector3.UnitY),
                Config.onFocusTweenParam);
    }

    void ShowPeople(bool isVisible) => cameraKit.ToggleCameraCullingMask(Layers.Mask("Player", "Npc"), isVisible);
}
