/*
 * Shows the touch buttons that suit the player's role. OnCreate binds the buttons once, and Show
 * then sets their visibility for a driver, a passenger or a player on the roof each time that role
 * changes. Held buttons pass their values straight to InputManager, while the roof button sends an
 * event.
 */
using Engine.Interface;

namespace Veyra.Play.Driving;

/// <summary>
/// The touch-screen controls of cars and motorcycles: steering on the left, pedals on the right. Passengers only have the horn and the
/// radio.
/// </summary>
public sealed class VehicleControlWidget : UIWidget<VehicleControlWidgetView>
{
    /// <summary>
    /// The buttons that only a driver needs. It is filled in OnCreate and switched as a group by
    /// ShowViewByState.
    /// </summary>
    Element[] drivers = [];

    public void Show(bool isRide, bool isOnRoof = false)
    {
        // Must run first, because it hides the steering buttons of passengers. For a passenger on
        // the roof, all five driving buttons disappear and the left and right ones are then shown
        // again.
        ShowViewByState(isRide);
        // On the roof, the player can only lean to the sides and climb back in.
        if (isOnRoof)
            View.leftButton.IsShown = View.rightButton.IsShown = true;
        View.hornButton.IsShown = View.radioButton.IsShown = !isOnRoof;
        var vehicle = DrivenVehicle.Taken;
        var hasRoof = vehicle != null && SurfCarState.RoofOf(vehicle) != null;
        View.roofButton.IsShown = isRide && hasRoof;
        var isMotorcycle = vehicle?.VehiclePrefabConfig.vehicleType == VehicleType.Motorcycle;
        View.raiseButton.IsShown = !isRide && !isOnRoof && isMotorcycle;
        // The handler captures isOnRoof, so it is set anew on each call: the same button climbs up
        // from the seat and back in from the roof.
        View.roofButton.onClick = () => InputManager.InputEvent.SendEvent(isOnRoof
            ? InputEventId.SurfVehicleOffKeyPerformed : InputEventId.SurfVehicleOnKeyPerformed);
        View.vehicleControlWidget.IsShown = true;
    }

    public void Hide() => View.vehicleControlWidget.IsShown = false;

    public void ShowViewByState(bool isRide)
    {
        foreach (var button in drivers)
            button.IsShown = !isRide;
    }

    protected override Task OnCreate()
    {
        // The containers ignore the pointer, so that only the buttons on them react to touches.
        View.vehicleControlWidget.Picking = RootElement!.Picking = Picking.Ignore;
        View.seatButton.IsShown = false;
        drivers = [View.brakeButton, View.reverseButton, View.startButton, View.leftButton, View.rightButton];
        View.startButton.WhileHeld(InputManager.SetUIVehicleThrottle, 1);
        View.reverseButton.WhileHeld(InputManager.SetUIVehicleBrake, 1);
        View.brakeButton.WhileHeld(InputManager.SetUIVehicleHandBrake, 1);
        View.raiseButton.WhileHeld(InputManager.SetUIVehicleWheelie);
        View.leftButton.SteerWhileHeld(-1);
        View.rightButton.SteerWhileHeld(1);
        View.hornButton.WhileHeld(InputManager.HonkVehicleHorn);
        View.radioButton.onClick = static () => UIManager.TogglePanel(PanelEnum.RadioWheel);
        return Task.CompletedTask;
    }
}
