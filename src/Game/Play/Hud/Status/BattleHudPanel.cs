/*
 * Feeds touches on the joystick area to the joystick widget and turns two buttons into driving
 * events. OnOpen creates the joystick and attaches the handlers; OnUpdate then advances it each
 * frame. Which vehicle buttons are visible follows from PlayerNearestHasVehicle, to which the
 * panel listens from OnShow.
 */
using Engine.Interface;

namespace Veyra.Play.Hud;

/// <summary>Touch controls on foot: a joystick, and buttons for a vehicle nearby.</summary>
public sealed class BattleHudPanel : UIPanel<BattleHudView>
{
    JoystickAreaWidget? joystickAreaWidget;

    protected override async Task OnOpen()
    {
        // All of these start hidden. Only the buttons for driving and riding are shown again here,
        // by OnPlayerNearestHasVehicle.
        foreach (var later in new Element[]
            { View.squatBtnGroup, View.driveButton, View.takeARideButton, View.carSufingButton, View.AttackButton, View.jumpButton })
            later.IsShown = false;
        joystickAreaWidget = await UIManager.CreateWidget<JoystickAreaWidget>();
        // The view can be gone by the time the await returns, so it is tested before it is used.
        if (joystickAreaWidget?.RootElement is not { } stick || !HasView)
            return;
        View.joystickAreaGroup.Add(stick);
        View.joystickAreaGroup.On<PointerDownEvent>(touch =>
        {
            // With the capture, moves still arrive when the finger leaves the area. Losing the
            // capture is what ends the touch.
            Pointers.Capture(touch.PointerId, View.joystickAreaGroup);
            joystickAreaWidget.OnTouchDown(touch.PointerId, touch.Position);
        });
        View.joystickAreaGroup.On<PointerMoveEvent>(touch => joystickAreaWidget.OnTouchMove(touch.PointerId, touch.Position));
        View.joystickAreaGroup.On<PointerCaptureLostEvent>(touch => joystickAreaWidget.OnTouchUp(touch.PointerId));
        View.driveButton.onClick += static () => EventManager.SendEvent(DrivingEvents.PlayerGetOnCarInput);
        View.takeARideButton.onClick += static () => EventManager.SendEvent(DrivingEvents.PlayerGetOnCarRideInput);
    }

    protected override Task OnShow()
    {
        Listen(DrivingEvents.PlayerNearestHasVehicle, OnPlayerNearestHasVehicle);
        return Task.CompletedTask;
    }

    protected override Task OnHide()
    {
        // Lets go of the stick without waiting for the capture to be lost.
        joystickAreaWidget?.Release();
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime) => joystickAreaWidget?.Update(deltaTime);

    protected override void OnClear() => joystickAreaWidget?.Clear();

    /// <summary>
    /// Shows the buttons for the nearest vehicle. In a car that another player drives, the player can only be a passenger.
    /// </summary>
    void OnPlayerNearestHasVehicle(Vehicle? vehicle)
    {
        View.takeARideButton.IsShown = vehicle != null;
        // An empty car shows both buttons, a car driven by another player only the one for riding,
        // and no vehicle shows neither.
        View.driveButton.IsShown = vehicle is { Driver: not PedController };
    }
}
