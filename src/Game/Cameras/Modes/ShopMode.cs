/*
 * Holds the camera at a configured place relative to the target and lets the player turn it within
 * limits. SwitchTarget fixes the first view, a move event stores a direction, and OnLateUpdate
 * turns by it in each frame. A focus event tweens the rotation instead. Both wait until the target
 * switch is done, as they would otherwise work against it.
 */
using Engine;
using Veyra.Framework.Lib;
using Veyra.Framework.Manager;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Stands at a shop's counter, looks around a little, and turns to what he picks out. People don't stand in the way.
public abstract class ShopMode<T> : CameraModeBase where T : ShopCameraConfig, new()
{
    /// <summary>
    /// Stays in force until the next event, so a held direction goes on turning the camera and only
    /// a zero stops it.
    /// </summary>
    Vector2 _moveDir;

    /// Yaw of the first view.
    float _originalHoriAngle;

    protected ShopMode(CameraKit cameraKit) : base(cameraKit)
    {
        _subscribers.Add<Vector2>(EventId.SetCameraMoveDirection, direction => _moveDir = direction);
        _subscribers.Add<Vector3, WeaponStoreArea>(EventId.SwitchFocusObject, (position, _) => OnSwitchFocusObject(position));
    }

    protected T Config { get; private set; } = new();

    /// <summary>
    /// The config's name comes from the subclass's: WeaponStoreMode loads
    /// "WeaponStoreCameraConfig". Renaming a subclass therefore changes which config is asked for.
    /// </summary>
    public override async Task OnInit() => Config = await CameraManager.LoadConfig<T>(GetType().Name.Replace("Mode", "CameraConfig"));

    public override void OnEnable()
    {
        base.OnEnable();
        _moveDir = default;
        ShowPeople(false);
    }

    public override void OnDisable()
    {
        if (_subscribers.IsOn)
            ShowPeople(true);
        base.OnDisable();
        // This also sets TargetSwitchDone, so a switch that is cut short doesn't keep the next
        // mode waiting.
        _cameraKit.StopTweens();
    }

    public override void SwitchTarget(Transform target, bool needTransition)
    {
        _originalHoriAngle = target.WorldAngles.Y + Config.initCameraRotation.Y;
        var placement = new CameraPlacement(Config.initCameraRotation.X, Config.initCameraPivotPosition, Config.initArmLength) { HorizontalAngle = Config.initCameraRotation.Y };
        _cameraKit.SwitchTarget(target, placement, Config.switchTweenParam);
    }

    public override void OnLateUpdate()
    {
        if (!_cameraKit.TargetSwitchDone || _moveDir == Vector2.Zero)
            return;
        var camera = _cameraKit.CameraTrans;
        // Both angles are offsets from the first view, and the limits apply to these. With a first
        // pitch of 10, a camera at 14 and a step of 2, the offset is 6; a maximum of 5 gives a
        // pitch of 15.
        var pitch = Angles.Difference(Config.initCameraRotation.X, camera.WorldAngles.X) + _moveDir.Y * Config.verticalMoveSpeed * Time.Delta;
        var yaw = Angles.Difference(_originalHoriAngle, camera.WorldAngles.Y) + _moveDir.X * Config.horizontalMoveSpeed * Time.Delta;
        camera.WorldAngles = new Vector3(
            Config.initCameraRotation.X + Math.Clamp(pitch, Config.minVerticalAngle, Config.maxVerticalAngle),
            _originalHoriAngle + Math.Clamp(yaw, Config.minHorizontalAngle, Config.maxHorizontalAngle),
            0);
    }

    protected virtual void OnSwitchFocusObject(Vector3 position)
    {
        if (_cameraKit.TargetSwitchDone)
            _cameraKit.TweenCameraRotation(Angles.Looking(position - _cameraKit.CameraTrans.Position, Vector3.UnitY), Config.onFocusTweenParam);
    }

    void ShowPeople(bool isVisible) => _cameraKit.ToggleCameraCullingMask(Layers.Mask("Player", "Npc"), isVisible);
}
