using Engine.Interface;

namespace Veyra.Play.Controls;

/// <summary>Handles touch screens: the left thumb moves the player, the right thumb turns the view.</summary>
public sealed partial class ControlPanel
{
    JoystickAreaWidget? joystickAreaWidget;

    /// <summary>Button that opens the settings, because a touch screen has no Esc key.</summary>
    HudSettingWidget? menu;

    /// <summary>Pointer that turns the view; -1 if none. While there is one, dragging a fire button doesn't turn the view.</summary>
    public int CameraEnterPointerId { get; private set; } = -1;

    bool canStrike;

    /// <summary>Shows the fire button while the player holds a melee weapon, which it then swings.</summary>
    void UpdateStrikeButton()
    {
        var isThere = Define.platformType != EPlatformType.Standalone && isShowed && !isNearDead
            && Player is { WeaponComp.InHandWeapon: MeleeWeapon };
        if (canStrike == isThere)
            return;
        canStrike = isThere;
        SetDisplay(isThere || isArmed, View!.fire1Button);
        View.fire1Button.SetClass("strikes", isThere);
    }

    async Task TakeTouches()
    {
        var stick = View!.joystickConGroup;
        var camera = View.cameraGroup;
        stick.Picking = camera.Picking = Picking.Position;
        stick.On<PointerDownEvent>(OnPointerDownOfJoystick);
        stick.On<PointerMoveEvent>(OnPointerMoveOfJoystick);
        stick.On<PointerCaptureLostEvent>(OnPointerUpOfJoystick);
        camera.On<PointerDownEvent>(OnPointerDown);
        camera.On<PointerMoveEvent>(OnPointerMove);
        camera.On<PointerCaptureLostEvent>(OnPointerUp);
        joystickAreaWidget = await UIManager.CreateWidget<JoystickAreaWidget>();
        // A loot run shows the settings button elsewhere.
        if (SceneManager.UniverseType != Protocol.SceneTypeEnumProto.Dungeon)
            menu = await UIManager.CreateWidget<HudSettingWidget>();
        if (joystickAreaWidget?.RootElement is { } area)
            View.joystickAreaGroup.Add(area);
        if (menu?.RootElement is { } button)
            View.contentGroup.Add(button);
        PlaceButtons();
        Listen(ControlEvents.CustomizeKeysUpdate, PlaceButtons);
    }

    /// <summary>Puts the buttons where the player has moved them.</summary>
    void PlaceButtons() =>
        CustomizeKeysUtil.Apply(View!.controlCanvas, (KeyType.Reload, View.reloadButton), (KeyType.Fire_1, View.fire1Button),
        (KeyType.AimWeapon, View.aimWeaponButton), (KeyType.Fire_2, View.fire2Button), (KeyType.Jump, View.jumpButton),
        (KeyType.Dodge, View.dodgeButton), (KeyType.Crouch, View.crouchButton), (KeyType.HandleWheel, View.handheldWheelButton),
        (KeyType.Joystick, View.joystickAreaGroup));

    void OnPointerDownOfJoystick(PointerDownEvent e)
    {
        if (joystickAreaWidget is not { IsDragging: false } stick)
            return;
        Pointers.Capture(e.PointerId, View!.joystickConGroup);
        stick.OnTouchDown(e.PointerId, e.Position);
    }

    void OnPointerMoveOfJoystick(PointerMoveEvent e) => joystickAreaWidget?.OnTouchMove(e.PointerId, e.Position);

    void OnPointerUpOfJoystick(PointerCaptureLostEvent e) => joystickAreaWidget?.OnTouchUp(e.PointerId);

    /// <summary>Turns the view with this finger from now on, even if another one did so before.</summary>
    void OnPointerDown(PointerDownEvent e)
    {
        CameraEnterPointerId = e.PointerId;
        Pointers.Capture(e.PointerId, View!.cameraGroup);
    }

    void OnPointerMove(PointerMoveEvent e)
    {
        if (e.PointerId == CameraEnterPointerId)
            Look(e);
    }

    void OnPointerUp(PointerCaptureLostEvent e)
    {
        if (e.PointerId == CameraEnterPointerId)
            CameraEnterPointerId = -1;
    }
}
