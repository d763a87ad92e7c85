/*
 * Adds nearer views of a weapon to the shop. A focus event stores the weapon's position and turns
 * the camera; a lens event then moves the camera along the line between that weapon and the
 * viewpoint.
 */
using Veyra.Framework.Manager;

namespace Veyra.Gameplay.Modules.BigWorld;

/// A shop in which weapons can be looked at from near by.
public sealed class WeaponStoreMode : ShopMode<WeaponStoreCameraConfig>
{
    WeaponStoreLens _currentLens;
    Vector3 _currentWeaponPos;

    /// From where the wall is seen.
    Vector3 viewpoint;

    public WeaponStoreMode(CameraKit cameraKit) : base(cameraKit) => _subscribers.Add<WeaponStoreLens>(EventId.SwitchLens, OnSwitchLens);

    public override void OnEnable()
    {
        base.OnEnable();
        _currentLens = WeaponStoreLens.Normal;
    }

    protected override void OnSwitchFocusObject(Vector3 position)
    {
        // Stored even when the base ignores the turn during a target switch, since OnSwitchLens
        // needs it.
        _currentWeaponPos = position;
        base.OnSwitchFocusObject(position);
    }

    void OnSwitchLens(WeaponStoreLens lens)
    {
        if (lens == _currentLens || lens == WeaponStoreLens.None)
            return;
        // Taken only on leaving Normal, so going from Focus to CloseUp doesn't replace the place
        // to which Normal returns.
        if (_currentLens == WeaponStoreLens.Normal)
            viewpoint = _cameraKit.CameraTrans.Position;
        _currentLens = lens;
        // Points from the weapon to the viewpoint: with these 3 metres apart, an arm length of 1
        // stops 1 metre from the weapon.
        var back = CameraMath.Direction(viewpoint - _currentWeaponPos);
        var (position, tween) = lens switch
        {
            WeaponStoreLens.CloseUp => (_currentWeaponPos + back * Config.onCloseUpArmLength, Config.switchCloseUpTweenParam),
            WeaponStoreLens.Focus => (_currentWeaponPos + back * Config.onFocusArmLength, Config.switchFocusTweenParam),
            _ => (viewpoint, Config.switchFocusTweenParam),
        };
        _cameraKit.TweenCameraPosition(position, tween);
    }
}
