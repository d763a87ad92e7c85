/*
 * Splits the touch screen into a stick area and a camera area, each following one pointer by its
 * id. A finger that goes down is captured, its moves go to the joystick widget or to Look, and the
 * loss of the capture ends it. TakeTouches sets this up once, from OnOpen.
 */
using Engine.Interface;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// On touch screens the left thumb moves him and the right one turns the view.
public sealed partial class ControlPanel
{
    JoystickAreaWidget? _joystickAreaWidget;

    /// Where there is no Esc.
    HudSettingWidget? menu;

    /// Who turns the view; -1 for nobody. A fire button that is dragged leaves it to him.
    public int _cameraEnterPointerId { get; private set; } = -1;

    async Task TakeTouches()
    {
        var (stick, camera) = (View!.joystickConGroup, View.cameraGroup);
        stick.Picking = camera.Picking = Picking.Position;
        stick.On<PointerDownEvent>(OnPointerDownOfJoystick);
        stick.On<PointerMoveEvent>(OnPointerMoveOfJoystick);
        stick.On<PointerCaptureLostEvent>(OnPointerUpOfJoystick);
        camera.On<PointerDownEvent>(OnPointerDown);
        camera.On<PointerMoveEvent>(OnPointerMove);
        // The loss of the capture counts as the end, so a touch that is broken off ends like one
        // that is lifted.
        camera.On<PointerCaptureLostEvent>(OnPointerUp);
        (_joystickAreaWidget, menu) = (await UIManager.CreateWidget<JoystickAreaWidget>(), await UIManager.CreateWidget<HudSettingWidget>());
        if (_joystickAreaWidget?.RootElement is { } area)
            View.joystickAreaGroup.Add(area);
        if (menu?.RootElement is { } button)
            View.contentGroup.Add(button);
    }

    void OnPointerDownOfJoystick(PointerDownEvent e)
    {
        // The first finger keeps the stick; another one is ignored until it lets go.
        if (_joystickAreaWidget is not { IsDragging: false } stick)
            return;
        Pointers.Capture(e.PointerId, View!.joystickConGroup);
        stick.OnTouchDown(e.PointerId, e.Position);
    }

    void OnPointerMoveOfJoystick(PointerMoveEvent e) => _joystickAreaWidget?.OnTouchMove(e.PointerId, e.Position);

    void OnPointerUpOfJoystick(PointerCaptureLostEvent e) => _joystickAreaWidget?.OnTouchUp(e.PointerId);

    /// A second finger takes over.
    void OnPointerDown(PointerDownEvent e)
    {
        _cameraEnterPointerId = e.PointerId;
        Pointers.Capture(e.PointerId, View!.cameraGroup);
    }

    void OnPointerMove(PointerMoveEvent e)
    {
        if (e.PointerId == _cameraEnterPointerId)
            Look(e);
    }

    void OnPointerUp(PointerCaptureLostEvent e)
    {
        // After a second finger has taken over, lifting the first one must not end the turn.
        if (e.PointerId == _cameraEnterPointerId)
            _cameraEnterPointerId = -1;
    }
}
