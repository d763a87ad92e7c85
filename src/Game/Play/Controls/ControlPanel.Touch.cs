using Engine.Interface;

namespace Veyra.Play.Controls;

/// <summary>The part of the panel for touch screens: the left thumb moves the player, the right one turns the view.</summary>
public sealed partial class ControlPanel
{
    JoystickAreaWidget? joystickAreaWidget;

    /// <summary>Opens the menu, since touch screens have no Esc key.</summary>
    HudSettingWidget? menu;

    /// <summary>
    /// Id of the pointer that turns the view; -1 for none. While there is one, dragging a fire button doesn't turn the view.
    /// </summary>
    public int CameraEnterPointerId { get; private set; } = -1;

    bool canStrike;

    /// <summary>Shows the fire button while the player holds a melee weapon.</summary>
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
        // In matches, their own HUD has the menu button.
        if (SceneManager.UniverseType != Protocol.SceneTypeEnumProto.Dungeon)
            menu = await UIManager.CreateWidget<HudSettingWidget>();
        if (joystickAreaWidget?.RootElement is { } area)
            View.joystickAreaGroup.Add(area);
        if (menu?.RootElement is { } button)
            View.contentGroup.Add(button);
        PlaceButtons();
        Listen(ControlEvents.CustomizeKeysUpdate, PlaceButtons);
    }

    /// <summary>Moves and resizes the buttons according to the player's layout.</summary>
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

    /// <summary>A second finger takes the view over from the first.</summary>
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
