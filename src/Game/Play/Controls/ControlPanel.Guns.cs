using Engine.Interface;

namespace Veyra.Play.Controls;

/// <summary>The part of the panel with the crosshair and, on touch screens, the buttons of a gun.</summary>
public sealed partial class ControlPanel
{
    CrosshairWidget? crossHairWidget;

    /// <summary>Id of the pointer that pressed a fire button last; -1 for none. Only this pointer can release it.</summary>
    int attackEnterPointerId = -1;

    bool isArmed;

    async Task MakeGunControls()
    {
        crossHairWidget = await UIManager.CreateWidget<CrosshairWidget>();
        if (crossHairWidget?.RootElement is { } root)
            View.crosshairGroup.Add(root);
        if (Define.platformType == EPlatformType.Standalone)
            return;
        foreach (var button in new[] { View.fire1Button, View.fire2Button })
        {
            button.On<PointerDownEvent>(e => OnAttackPointerDown(e, button));
            button.On<PointerMoveEvent>(OnAttackMove);
            button.On<PointerCaptureLostEvent>(OnAttackPointerUp);
        }
        View.reloadButton.On<PointerDownEvent>(static _ => SendReload(true));
        View.reloadButton.On<PointerUpEvent>(static _ => SendReload(false));
        View.aimWeaponButton.On<PointerDownEvent>(static _ => SwitchAim());
    }

    /// <summary>Checks in every frame whether the player holds a gun, since the server may take it away at any time.</summary>
    void UpdateGunControls(float deltaTime)
    {
        var gun = isShowed && !isNearDead ? Player?.GunFightComp.HeldGun : null;
        if (isArmed != (gun != null))
        {
            isArmed = gun != null;
            if (Define.platformType != EPlatformType.Standalone)
                SetDisplay(isArmed, Guns);
        }
        crossHairWidget?.Gun = gun;
        crossHairWidget?.Update(deltaTime);
        if (gun == null)
            return;
        View.aimWeaponButton.SetClass("selected", gun.Gun.IsAiming);
        RefreshHandheld();
    }

    void OnAttackPointerDown(PointerDownEvent e, Element button)
    {
        if (Player is not { IsCanFire: true } || !InputManager.PlayerControls.PlayerAction.Attack.IsEnabled)
            return;
        attackEnterPointerId = e.PointerId;
        Pointers.Capture(e.PointerId, button);
        InputManager.InputEvent.SendEvent(InputEventId.Attack, true);
    }

    /// <summary>Turns the view with the finger that fires, unless another finger turns it.</summary>
    void OnAttackMove(PointerMoveEvent e)
    {
        if (e.PointerId == attackEnterPointerId && CameraEnterPointerId < 0)
            Look(e);
    }

    void OnAttackPointerUp(PointerCaptureLostEvent e)
    {
        if (e.PointerId != attackEnterPointerId)
            return;
        attackEnterPointerId = -1;
        InputManager.InputEvent.SendEvent(InputEventId.Attack, false);
    }

    static void SendReload(bool isPressed)
    {
        if (Player is { IsCanReload: true })
            InputManager.InputEvent.SendEvent(InputEventId.Reload, isPressed);
    }

    static void SwitchAim()
    {
        if (Player is { IsCanAim: true } player)
            InputManager.InputEvent.SendEvent(InputEventId.Aim, !player.InputComp.IsAim);
    }
}
