using Engine.Interface;

namespace Veyra.Play.Controls;

/// On touch screens the left thumb moves him and the right one turns the view.
public sealed partial class ControlPanel
{
    JoystickAreaWidget? joystickAreaWidget;

    /// Where there is no Esc.
    HudSettingWidget? menu;

    /// Who turns the view; -1 for nobody. A fire button that is dragged leaves it to him.
    public int CameraEnterPointerId { get; private set; } = -1;

    bool canStrike;

    /// With something to strike with in his hand, the fire button does that.
    void UpdateStrikeButton()
    {
        var isThere = Define.platformType != EPlatformType.Standalone && isShowed && !isNearDead && Player is { WeaponComp.InHandWeapon: MeleeWeapon };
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
        // A loot run has a place of its own for it.
        if (SceneManager.UniverseType != Protocol.SceneTypeEnumProto.Dungeon)
            menu = await UIManager.CreateWidget<HudSettingWidget>();
        if (joystickAreaWidget?.RootElement is { } area)
            View.joystickAreaGroup.Add(area);
        if (menu?.RootElement is { } button)
            View.contentGroup.Add(button);
        PlaceButtons();
        Listen(ControlEvents.CustomizeKeysUpdate, PlaceButtons);
    }

    /// Where the player wants them.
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

    /// A second finger takes over.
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
