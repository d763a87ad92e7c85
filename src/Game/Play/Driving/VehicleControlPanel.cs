/*
 * Builds the list of key hints when the panel opens, from the player's role and the kind of
 * vehicle. Each KeyHint ties a group of the view to an input action, and groups that don't apply
 * are hidden. The steps go from general to special: common hints first, then those of drivers,
 * pilots, passengers and ridden vehicles, and last the changes for particular types, which
 * override what was set before. The panel also handles the horn, the radio wheel and the
 * headlights while it is open.
 */
using Engine.Interface;

namespace Veyra.Play.Driving;

/// <summary>Shows the available actions in a vehicle with their keys.</summary>
public sealed class VehicleControlPanel : UIPanel<VehicleControlView>
{
    /// <summary>
    /// Holds every hint made in OnOpen, so that OnClear can release them. A hint that isn't added
    /// here is never cleared.
    /// </summary>
    KeyHint[] hints = [];

    protected override Task OnOpen()
    {
        // Whether the player drives is read from the character's state, because the server's data about seats arrives a moment later.
        var (isDriver, vehicle) = (PlayerManager.Controller.Alive()?.FsmComp.CurrentState is DrivingCarState, DrivenVehicle.Taken);
        var kind = vehicle?.Kind;
        // A passenger of an aircraft isn't a pilot and gets no flight keys. An unknown vehicle
        // doesn't count as flying either, since null == true is false.
        var isPilot = isDriver && kind?.Flies == true;
        var keys = InputManager.PlayerControls.Vehicle;
        hints = [new(View.hornGroup, keys.Horn), new(View.leaveGroup, keys.GetOff), new(View.radioGroup, keys.OpenRadioWheel)];
        if (isDriver)
            hints = [.. hints, new(View.throttleGroup, isPilot ? keys.FlightThrottle : keys.Throttle),
                new(View.slowGroup, isPilot ? keys.FlightBrake : keys.Brake), new(View.brakeGroup, keys.Handbrake)];
        else
            View.throttleGroup.IsShown = View.slowGroup.IsShown = View.brakeGroup.IsShown = false;
        if (isPilot)
            hints = [.. hints, new(View.rudderGroup, keys.Rudder), new(View.stickGroup, keys.PitchInput)];
        else
            View.rudderGroup.IsShown = View.stickGroup.IsShown = false;
        // Only passengers get the seat hint, and only if there is more than one seat. Pads use a
        // different action here, which goes to the next seat instead of a certain one.
        if (!isDriver && vehicle is { seats.Length: > 1 })
        {
            View.seatGroup.IsShown = true;
            hints = [.. hints, new(View.seatGroup, keys.PassengerSwitchToSeat1, onPads: keys.NextSeat)];
        }
        var type = vehicle?.VehiclePrefabConfig.vehicleType;
        if (isDriver && kind is { IsRidden: true })
        {
            View.trickGroup.IsShown = true;
            hints = [.. hints, new(View.trickGroup, keys.BikeWheelie)];
        }
        if (type == VehicleType.Bicycle)
            View.trickLabel.text = "#蹦跳";
        if (type == VehicleType.Helicopter)
            (View.throttleLabel.text, View.slowLabel.text) = ("#上升", "#下降");
        else if (isPilot)
            View.stickLabel.text = "#操纵杆_飞机";
        // Must come after the driver's hints. An aircraft or boat without doors loses the
        // handbrake and horn groups even for its driver, while one with doors keeps them.
        if (kind is { HasDoors: false } and ({ Flies: true } or { Floats: true }))
            View.brakeGroup.IsShown = View.hornGroup.IsShown = false;
        // Also hides the group if the vehicle or its data is missing, because null is not greater
        // than 0.
        if (vehicle?.Data?.VehicleStatus?.AudioRadioCfgId is not > 0)
            View.radioGroup.IsShown = false;
        View.radioButton.onClick = OpenRadio;
        ListenInput(InputEventId.OpenRadioWheel, OpenRadio);
        ListenInput(InputEventId.ScrollRadio, RadioManager.ChooseNext);
        View.leaveButton.On<PointerDownEvent>(static _ => InputManager.InputEvent.SendEvent(InputEventId.GetOffCar));
        // Drivers sound the horn with this key. Passengers climb onto the roof with it, if the vehicle has one to stand on.
        if (isDriver || vehicle == null || SurfCarState.RoofOf(vehicle) == null)
        {
            ListenInput<bool>(InputEventId.Horn, InputManager.HonkVehicleHorn);
            View.hornButton.WhileHeld(InputManager.HonkVehicleHorn);
        }
        else
        {
            View.hornLabel.text = "#上车顶";
            View.hornButton.onClick = static () => InputManager.InputEvent.SendEvent(InputEventId.SurfVehicleOnKeyPerformed);
        }
        Listen(VehicleKeyEvents.SwitchLowBeam, SwitchLowBeam);
        return Task.CompletedTask;
    }

    /// <summary>Stops the horn when the panel closes.</summary>
    protected override void OnClose() => InputManager.HonkVehicleHorn(false);

    protected override void OnClear() => Array.ForEach(hints, static hint => hint.Clear());

    /// <summary>Opens or closes the radio wheel. Bicycles have no radio.</summary>
    static void OpenRadio()
    {
        // Without a station there is nothing to choose from, so neither the key nor the button
        // opens the wheel.
        if (RadioManager.Station != null)
            UIManager.TogglePanel(PanelEnum.RadioWheel);
    }

    static void SwitchLowBeam()
    {
        // Passengers can't switch the lights: the vehicle's driver must be the player's own
        // character. The sound below is chosen after the switch, so it matches the new state.
        if (DrivenVehicle.Find() is not { } vehicle || vehicle.Driver != PlayerManager.Controller.Alive())
            return;
        vehicle.lowBeamHeadLightsOn = !vehicle.lowBeamHeadLightsOn;
        if (vehicle.lowBeamHeadLightsOn)
            AudioManager.PlayLightOnSound(vehicle.vehicleConfigId, vehicle.Object);
        else
            AudioManager.PlayLightOffSound(vehicle.vehicleConfigId, vehicle.Object);
    }
}
