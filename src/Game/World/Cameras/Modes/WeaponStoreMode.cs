/*
 * Adds closer views of a weapon to the shop view. A focus event stores the weapon's position and
 * turns the camera; a lens event then moves the camera along the line from the weapon to the
 * viewpoint. The position must therefore arrive before the lens changes.
 */
namespace Veyra.World.Cameras;

/// <summary>The view in a weapon shop, which can move close to a weapon.</summary>
public sealed class WeaponStoreMode : ShopMode<WeaponStoreCameraConfig>
{
    WeaponStoreLens currentLens;
    Vector3 currentWeaponPos;

    /// <summary>Position from which the whole wall is shown.</summary>
    Vector3 viewpoint;

    public WeaponStoreMode(CameraKit cameraKit) : base(cameraKit) => Listen(CameraEvents.SwitchLens, OnSwitchLens);

    public override void OnEnable()
    {
        base.OnEnable();
        // Starting at Normal makes the first lens change of each visit store a new viewpoint.
        currentLens = WeaponStoreLens.Normal;
    }

    protected override void OnSwitchFocusObject(Vector3 position)
    {
        currentWeaponPos = position;
        base.OnSwitchFocusObject(position);
    }

    void OnSwitchLens(WeaponStoreLens lens)
    {
        if (lens == currentLens || lens == WeaponStoreLens.None)
            return;
        // Stored only on leaving Normal: between Focus and CloseUp the camera is already near the
        // weapon, and the way back would be lost.
        if (currentLens == WeaponStoreLens.Normal)
            viewpoint = cameraKit.CameraTrans.Position;
        currentLens = lens;
        var back = CameraMath.Direction(viewpoint - currentWeaponPos);
        var (position, tween) = lens switch
        {
            WeaponStoreLens.CloseUp => (currentWeaponPos + back * Config.onCloseUpArmLength, Config.switchCloseUpTweenParam),
            WeaponStoreLens.Focus => (currentWeaponPos + back * Config.onFocusArmLength, Config.switchFocusTweenParam),
            _ => (viewpoint, Config.switchFocusTweenParam),
        };
        cameraKit.TweenCameraPosition(position, tween);
    }
}
