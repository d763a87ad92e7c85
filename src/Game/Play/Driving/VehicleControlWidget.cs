using Engine.Interface;

namespace Veyra.Play.Driving;

/// <summary>
/// The touch-screen controls of cars and motorcycles: steering on the left, pedals on the right. Passengers only have the horn and the
/// door.
/// </summary>
public sealed class VehicleControlWidget : UIWidget<VehicleControlWidgetView>
{
    Element[] drivers = [];

    public void Show(bool isRide, bool isOnRoof = false)
    {
        ShowViewByState(isRide);
        // On the roof, the player can only lean to the sides and climb back in.
        if (isOnRoof)
            View.leftButton.Style.Display = View.rightButton.Style.Display = Display.Flex;
        View.leaveButton.Style.Display = View.hornButton.Style.Display = View.radioButton.Style.Display =
            isOnRoof ? Display.None : Display.Flex;
        var vehicle = PlayerManager.Controller.Alive()?.InteractCompNew.DrivingComp.DrivingVehicle;
        var hasRoof = vehicle != null && SurfCarState.RoofOf(vehicle) != null;
        View.roofButton.Style.Display = isRide && hasRoof ? Display.Flex : Display.None;
        var isMotorcycle = vehicle?.VehiclePrefabConfig.vehicleType == VehicleType.Motorcycle;
        View.raiseButton.Style.Display = !isRide && !isOnRoof && isMotorcycle ? Display.Flex : Display.None;
        View.roofButton.onClick = () => InputManager.InputEvent.SendEvent(isOnRoof
            ? InputEventId.SurfVehicleOffKeyPerformed : InputEventId.SurfVehicleOnKeyPerformed);
        View.vehicleControlWidget.Style.Display = Display.Flex;
    }

    public void Hide() => View.vehicleControlWidget.Style.Display = Display.None;

    public void ShowViewByState(bool isRide)
    {
        foreach (var button in drivers)
            button.Style.Display = isRide ? Display.None : Display.Flex;
    }

    protected override Task OnCreate()
    {
        View.vehicleControlWidget.Picking = RootElement!.Picking = Picking.Ignore;
        View.seatButton.Style.Display = Display.None;
        drivers = [View.brakeButton, View.reverseButton, View.startButton, View.leftButton, View.rightButton];
        View.startButton.WhileHeld(InputManager.SetUIVehicleThrottle, 1);
        View.reverseButton.WhileHeld(InputManager.SetUIVehicleBrake, 1);
        View.brakeButton.WhileHeld(InputManager.SetUIVehicleHandBrake, 1);
        View.raiseButton.WhileHeld(InputManager.SetUIVehicleWheelie);
        View.leftButton.SteerWhileHeld(-1);
        View.rightButton.SteerWhileHeld(1);
        View.hornButton.WhileHeld(InputManager.HonkVehicleHorn);
        View.radioButton.onClick = static () => UIManager.TogglePanel(PanelEnum.RadioWheel);
        View.leaveButton.On<PointerDownEvent>(static _ => InputManager.InputEvent.SendEvent(InputEventId.GetOffCar));
        return Task.CompletedTask;
    }
}
