using Engine.Interface;

namespace Veyra.Play.Driving;

/// What one can do in a car beside steering it, each with its key.
public sealed class VehicleControlPanel : UIPanel<VehicleControlView>
{
    KeyHint[] hints = [];

    protected override Task OnOpen()
    {
        // The server says it a moment later.
        var isDriver = PlayerManager.Controller.Alive()?.FsmComp.CurrentState is DrivingCarState;
        var keys = InputManager.PlayerControls.Vehicle;
        hints = [new(View.hornGroup, keys.Horn), new(View.leaveGroup, keys.GetOff), new(View.radioGroup, keys.OpenRadioWheel)];
        if (isDriver)
            hints = [.. hints, new(View.throttleGroup, keys.Throttle),
                new(View.slowGroup, keys.Brake), new(View.brakeGroup, keys.Handbrake)];
        else
            View.throttleGroup.Style.Display = View.slowGroup.Style.Display = View.brakeGroup.Style.Display = Display.None;
        if (DrivenVehicle.Find() is { Kind: { HasDoors: false } kind } && (kind.Flies || kind.Floats))
            View.brakeGroup.Style.Display = View.hornGroup.Style.Display = Display.None;
        if (DrivenVehicle.Find()?.Data?.VehicleStatus?.AudioRadioCfgId is not > 0)
            View.radioGroup.Style.Display = Display.None;
        View.radioButton.onClick = OpenRadio;
        ListenInput(InputEventId.OpenRadioWheel, OpenRadio);
        ListenInput(InputEventId.ScrollRadio, RadioManager.ChooseNext);
        View.hornButton.WhileHeld(InputManager.HonkVehicleHorn);
        View.leaveButton.On<PointerDownEvent>(static _ => InputManager.InputEvent.SendEvent(InputEventId.GetOffCar));
        // His key leads onto the roof.
        if (isDriver || DrivenVehicle.Find() is not { } car || SurfCarState.RoofOf(car) == null)
            ListenInput<bool>(InputEventId.Horn, InputManager.HonkVehicleHorn);
        else
            View.hornLabel.text = "#上车顶";
        Listen(VehicleKeyEvents.SwitchLowBeam, SwitchLowBeam);
        return Task.CompletedTask;
    }

    /// The horn must not go on without him.
    protected override void OnClose() => InputManager.HonkVehicleHorn(false);

    protected override void OnClear() => Array.ForEach(hints, static hint => hint.Clear());

    /// A bicycle has none.
    static void OpenRadio()
    {
        if (RadioManager.Station != null)
            UIManager.TogglePanel(PanelEnum.RadioWheel);
    }

    static void SwitchLowBeam()
    {
        if (DrivenVehicle.Find() is not { } vehicle || vehicle.Driver != PlayerManager.Controller.Alive())
            return;
        vehicle.lowBeamHeadLightsOn = !vehicle.lowBeamHeadLightsOn;
        if (vehicle.lowBeamHeadLightsOn)
            AudioManager.PlayLightOnSound(vehicle.vehicleConfigId, vehicle.Object);
        else
            AudioManager.PlayLightOffSound(vehicle.vehicleConfigId, vehicle.Object);
    }
}
