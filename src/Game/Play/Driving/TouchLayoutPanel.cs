/*
 * Connects the touch controls of a vehicle layout to InputManager by walking through its elements.
 * In OnOpen, Visit passes each button it reaches to Bind, which applies the first fitting entry of
 * roles, and finds the area for the joystick. Controls meant only for the driver are collected in
 * drivers, so SetIsDriver has an effect only after OnOpen has filled that list. OnClose sets the
 * inputs back to neutral.
 */
using Engine.Interface;

namespace Veyra.Play.Driving;

/// <summary>
/// Base class of the touch-screen controls for different vehicles. The function of a button depends on the ending of its name, so that all
/// layouts share this code.
/// </summary>
public abstract class TouchLayoutPanel<TView> : UIPanel<TView>, ITouchLayout where TView : UIView, new()
{
    /// <summary>
    /// Functions of the buttons by the ending of their name. The first match applies. Some functions are also available to passengers.
    /// </summary>
    static readonly (string End, bool IsRiders, Action<MButton> Bind)[] roles =
    [
        ("handbrake", false, static button => button.WhileHeld(InputManager.SetUIVehicleHandBrake, 1)),
        ("jump", false, static button => button.WhileHeld(InputManager.SetUIVehicleJump)),
        ("brake", false, static button => button.WhileHeld(InputManager.SetUIVehicleBrake, 1)),
        ("raise", false, static button => button.WhileHeld(InputManager.SetUIVehicleWheelie)),
        ("decelerate", false, static button => button.WhileHeld(InputManager.SetUIVehicleBrake, 1)),
        ("descend", false, static button => button.WhileHeld(InputManager.SetUIVehicleBrake, 1)),
        ("reverse", false, static button => button.WhileHeld(InputManager.SetUIVehicleBrake, 1)),
        ("down", false, static button => button.WhileHeld(InputManager.SetUIVehicleBrake, 1)),
        ("accelerate", false, static button => button.WhileHeld(InputManager.SetUIVehicleThrottle, 1)),
        ("accelerator", false, static button => button.WhileHeld(InputManager.SetUIVehicleThrottle, 1)),
        ("ascend", false, static button => button.WhileHeld(InputManager.SetUIVehicleThrottle, 1)),
        ("up", false, static button => button.WhileHeld(InputManager.SetUIVehicleThrottle, 1)),
        ("left", false, static button => button.SteerWhileHeld(-1)),
        ("right", false, static button => button.SteerWhileHeld(1)),
        ("leftDirection", false, static button => button.SteerWhileHeld(-1)),
        ("rightDirection", false, static button => button.SteerWhileHeld(1)),
        ("horn", true, static button => button.WhileHeld(InputManager.HonkVehicleHorn)),
        ("hornCarStick", true, static button => button.WhileHeld(InputManager.HonkVehicleHorn)),
        ("radio", true, static button => button.onClick = static () => UIManager.TogglePanel(PanelEnum.RadioWheel)),
        ("leave", true, static button => button.On<PointerDownEvent>(
            static _ => InputManager.InputEvent.SendEvent(InputEventId.GetOffCar))),
        ("getOff", true, static button => button.onClick = static () => InputManager.InputEvent.SendEvent(InputEventId.GetOffCar)),
        ("changeWeaponCon", true, static button => button.onClick = static () => InputManager.SwitchWeaponOnVehicle(1)),
        ("aim", true, static button => button.onClick = () =>
            InputManager.InputEvent.SendEvent(InputEventId.Aim, button.selected = !button.selected)),
    ];

    /// <summary>
    /// Buttons whose role isn't open to passengers, and the joystick area if there is one.
    /// </summary>
    readonly List<Element> drivers = [];
    JoystickAreaWidget? stick;

    /// <summary>Hides the driver's buttons from passengers.</summary>
    public void SetIsDriver(bool isDriver)
    {
        if (!isDriver)
            foreach (var control in drivers)
                control.IsShown = false;
    }

    protected override async Task OnOpen()
    {
        // Assigned by Visit below. It stays null in a layout without a joystick, which then needs
        // only its buttons.
        Element? area = null;
        Visit(RootElement!);
        if (area == null)
            return;
        // Added before the first await, so SetIsDriver can hide the area while the joystick is
        // still being created.
        drivers.Add(area);
        stick = await UIManager.CreateWidget<JoystickAreaWidget>();
        // The panel may have closed while the widget was being created.
        if (stick?.RootElement is not { } root || !HasView)
            return;
        stick.SetPurpose(JoystickPurpose.Vehicle);
        area.Add(root);
        area.Picking = Picking.Position;
        area.On<PointerDownEvent>(e =>
        {
            // A second finger is ignored during a drag, so it can't take over the joystick.
            if (stick.IsDragging)
                return;
            // Capturing the pointer keeps its events coming to the area when the finger slides
            // outside. The end of the touch is therefore handled as a loss of capture below.
            Pointers.Capture(e.PointerId, area);
            stick.OnTouchDown(e.PointerId, e.Position);
        });
        area.On<PointerMoveEvent>(e => stick.OnTouchMove(e.PointerId, e.Position));
        area.On<PointerCaptureLostEvent>(e => stick.OnTouchUp(e.PointerId));

        void Visit(Element element)
        {
            // The walk stops at a button or joystick area, so elements nested inside them aren't
            // visited. Other elements are only searched for children.
            if (element is MButton button)
                Bind(button);
            else if (element.Name.StartsWith("gp-joystick", StringComparison.Ordinal))
                area = element;
            else
                foreach (var child in element.Children)
                    Visit(child);
        }
    }

    /// <summary>When the panel closes, releases all controls that the player still holds.</summary>
    protected override void OnClose()
    {
        // Held buttons send a value when pressed and a neutral one when they lose the pointer.
        // Resetting the inputs here means that closing doesn't depend on that second event,
        // without which the vehicle could go on accelerating or turning.
        InputManager.SetUIVehicleThrottle(0);
        InputManager.SetUIVehicleBrake(0);
        InputManager.SetUIVehicleSteerInput(0);
        InputManager.SetUIVehicleHandBrake(0);
        InputManager.SetUIVehicleJump(false);
        InputManager.SetUIVehicleWheelie(false);
        InputManager.HonkVehicleHorn(false);
    }

    /// <summary>
    /// There is no joystick if the layout has no area for one, or if its creation hasn't finished.
    /// </summary>
    protected override void OnClear() => stick?.Clear();

    void Bind(MButton button)
    {
        // The order of roles matters: a name ending in "handbrake" also ends in "brake", so the
        // longer ending has to come first. Case is ignored, and "leftHandBrake" therefore becomes
        // a handbrake too.
        foreach (var (end, isRiders, bind) in roles)
            if (button.Name.EndsWith(end, StringComparison.OrdinalIgnoreCase))
            {
                bind(button);
                // Remembered so that SetIsDriver can hide it from passengers, who keep buttons
                // such as the horn and the radio.
                if (!isRiders)
                    drivers.Add(button);
                // Without this return, a handbrake button would also be bound as a brake, and
                // could be hidden below.
                return;
            }
        // Buttons without a function are hidden.
        button.IsShown = false;
    }
}
