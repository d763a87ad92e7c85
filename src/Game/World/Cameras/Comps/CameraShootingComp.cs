/*
 * Reacts to events about aiming and recoil by changing the shared CameraKit. Aiming runs a tween
 * that shifts the pivot and the arm's length, and added remembers the part already applied, so
 * that a new tween can start from there. Recoil turns the camera at once, within the vertical
 * limits.
 */
namespace Veyra.World.Cameras;

/// <summary>Moves the camera closer while the player aims, and applies the recoil.</summary>
public sealed class CameraShootingComp : CameraCompBase
{
    readonly CameraShootingConfig config;
    Tweener? aimTweener;

    /// <summary>Offset that aiming has added to the pivot (x, y, z) and to the arm's length (w).</summary>
    Vector4 added;

    public CameraShootingComp(CameraKit cameraKit, CameraShootingConfig config) : base(cameraKit)
    {
        this.config = config;
        cameraKit.Placed += () =>
        {
            // A tween left running would compute its next change against the cleared offset.
            aimTweener?.Stop();
            added = Vector4.Zero;
        };
        Listen(CameraEvents.ToggleBaseAim, OnSwitchBaseAim);
        Listen(CameraEvents.SwitchAimAssist, OnSwitchAimAssist);
        Listen(CameraEvents.WeaponRecoiled, OnWeaponRecoiled);
    }

    void OnSwitchBaseAim(bool isAiming)
    {
        var pivot = isAiming && config.changeCameraPivotOnAim ? config.cameraPivotOffsetOnAim : Vector3.Zero;
        // Subtracting added.W gives the length without aiming. From 3.6 m to 2.3 m this yields
        // -1.3, and again -1.3 if aiming is switched on twice.
        var arm = isAiming && config.changeArmLengthOnAim ? config.armLengthOnAim - (cameraKit.MaxArmLength - added.W) : 0;
        aimTweener?.Stop();
        aimTweener = Tween.CreateAndPlay(added, new Vector4(pivot, arm), config.aimTween.duration).SetEase(config.aimTween.easeType)
            .OnUpdate(value =>
        {
            var change = value.Vec4 - added;
            added = value.Vec4;
            cameraKit.PivotPosition += new Vector3(change.X, change.Y, change.Z);
            // Both lengths are set to the new maximum, which discards any shortening by an
            // obstacle.
            cameraKit.OriginalArmLength = cameraKit.MaxArmLength += change.W;
            cameraKit.CameraTrans.Position = cameraKit.CameraDesiredPos;
        });
        if (config.changeCameraFovOnAim)
            cameraKit.TweenCameraFov(isAiming ? config.cameraFovOnAim : cameraKit.OriginalFov, config.aimTween);
        if (!isAiming)
            EventManager.SendEvent(CameraEvents.ToggleDirectOcclusionDetection, true);
    }

    internal void OnSwitchAimAssist(bool isOverTarget)
    {
        if (config.enableAimAssist)
            cameraKit.HorizontalAngularSpeedMultiplier = isOverTarget ? config.aimAssistMultiplier : 1;
    }

    /// <summary>Applies the recoil, in degrees to the right and up.</summary>
    void OnWeaponRecoiled(Vector2 delta)
    {
        if (cameraKit.CurrTarget.Alive() is null)
            return;
        var pitch = CameraMath.NormalizeAngle(cameraKit.CameraTrans.WorldAngles.X);
        var raised = Math.Clamp(pitch - delta.Y, cameraKit.MinVerticalAngle, cameraKit.MaxVerticalAngle);
        // Passes on only the turn that the limits allow: at a pitch of -58 with a minimum of -60,
        // a recoil of 5 degrees raises the view by 2.
        cameraKit.UpdateRotAndPos(Angles.ToRotation(new Vector3(0, delta.X, 0)), Angles.ToRotation(new Vector3(raised - pitch, 0, 0)));
    }
}
