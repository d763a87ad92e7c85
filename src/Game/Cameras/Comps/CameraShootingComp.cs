/*
 * Changes pivot, arm length and field of view while the player aims, slows the horizontal turning
 * over a target and turns the view on recoil. Events drive it, not the frame methods. Aiming runs
 * as a tween over one vector, and the amount already applied is remembered, so that letting go
 * takes back just that.
 */
using Engine;
using Veyra.Framework.Lib;
using Veyra.Framework.Manager;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Comes closer while he aims, and kicks with his weapon.
public sealed class CameraShootingComp : CameraCompBase
{
    readonly CameraShootingConfig _config;
    Tweener? aimTweener;

    /// What aiming has added to the pivot (x, y, z) and to the arm (w).
    Vector4 added;

    public CameraShootingComp(CameraKit cameraKit, CameraShootingConfig config) : base(cameraKit)
    {
        _config = config;
        cameraKit.Placed += () =>
        {
            aimTweener?.Stop();
            // Forgotten together with the stopped tween, or the next aim would take back an amount
            // from before the placement.
            added = Vector4.Zero;
        };
        _subscribers.Add<object?>(EventId.ToggleBaseAim, data => OnSwitchBaseAim(data is true));
        _subscribers.Add<object?>(EventId.SwitchAimAssist, data => OnSwitchAimAssist(data is true));
        _subscribers.Add<Vector2>(EventId.WeaponRecoiled, OnWeaponRecoiled);
    }

    void OnSwitchBaseAim(bool isAiming)
    {
        var pivot = isAiming && _config.changeCameraPivotOnAim ? _config.cameraPivotOffsetOnAim : Vector3.Zero;
        // The arm's own part is taken out first: at a full length of 4 and an aim length of 2 this
        // gives -2, and so it does halfway, when the length is 3 and the added part -1.
        var arm = isAiming && _config.changeArmLengthOnAim ? _config.armLengthOnAim - (_cameraKit.MaxArmLength - added.W) : 0;
        // The new tween starts from what is added now, so breaking off an aim halfway makes no
        // jump.
        aimTweener?.Stop();
        aimTweener = Tween.CreateAndPlay(added, new Vector4(pivot, arm), _config.aimTween.duration).SetEase(_config.aimTween.easeType).OnUpdate(value =>
        {
            // Only the difference to the last step is applied, which leaves alone what others did
            // to the pivot and the arm.
            var change = value.Vec4 - added;
            added = value.Vec4;
            _cameraKit.PivotPosition += new Vector3(change.X, change.Y, change.Z);
            _cameraKit.OriginalArmLength = _cameraKit.MaxArmLength += change.W;
            _cameraKit.CameraTrans.Position = _cameraKit.CameraDesiredPos;
        });
        if (_config.changeCameraFovOnAim)
            _cameraKit.TweenCameraFov(isAiming ? _config.cameraFovOnAim : _cameraKit.OriginalFov, _config.aimTween);
        if (!isAiming)
            EventManager.SendEvent(EventId.ToggleDirectOcclusionDetection, true);
    }

    void OnSwitchAimAssist(bool isOverTarget)
    {
        if (_config.enableAimAssist)
            _cameraKit.HorizontalAngularSpeedMultiplier = isOverTarget ? _config.aimAssistMultiplier : 1;
    }

    /// Degrees to the right and up.
    void OnWeaponRecoiled(Vector2 delta)
    {
        if (_cameraKit.CurrTarget.Alive() is null)
            return;
        var pitch = CameraMath.NormalizeAngle(_cameraKit.CameraTrans.WorldAngles.X);
        // A smaller pitch looks higher. At -78 with a minimum of -80, a kick of 5 raises the view
        // by just 2 degrees.
        var raised = Math.Clamp(pitch - delta.Y, _cameraKit.MinVerticalAngle, _cameraKit.MaxVerticalAngle);
        _cameraKit.UpdateRotAndPos(Angles.ToRotation(new Vector3(0, delta.X, 0)), Angles.ToRotation(new Vector3(raised - pitch, 0, 0)));
    }
}
