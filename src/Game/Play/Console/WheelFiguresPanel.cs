/*
 * Prints live telemetry of the car that the player drives, for tuning its handling. The update
 * counts down a timer and, when it runs out, looks the vehicle up again and passes each wheel
 * controller to one formatting method, so getting in, getting out or changing cars needs no event.
 */
using System.Globalization;

namespace Veyra.Play.Console;

/// <summary>Shows testers the forces and slip of each wheel of their car, and the state of its engine.</summary>
public sealed class WheelFiguresPanel : UIPanel<WheelFiguresView>
{
    /// <summary>Seconds between two updates of the figures.</summary>
    const float Interval = 0.1f;

    /// <summary>
    /// Seconds until the next refresh. It starts at 0, so the first update fills the labels at
    /// once.
    /// </summary>
    float left;

    protected override Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if ((left -= deltaTime) > 0)
            return;
        // Starting again from the full interval drops any overshoot, so a slow frame causes one
        // refresh and not several.
        left = Interval;
        var vehicle = DrivenVehicle.Find();
        // Without a vehicle this is null, and so is each wheel below, which hides the four wheel
        // labels.
        var car = vehicle?.VehiclePrefabConfig.CarConfigHolder;
        Show(View.frontLeftLabel, "Front left", car?.frontLeftWheelController);
        Show(View.frontRightLabel, "Front right", car?.frontRightWheelController);
        Show(View.rearLeftLabel, "Rear left", car?.rearLeftWheelController);
        Show(View.rearRightLabel, "Rear right", car?.rearRightWheelController);
        // The gear counts from 0 in the engine, so index 0 is shown as gear 1.
        View.carLabel.text = vehicle?.VehicleEngineComp is { } engine && car != null ? string.Create(CultureInfo.InvariantCulture, $"""
            {vehicle.speed:F0} km/h, gear {engine.currentGear + 1}, {engine.engineRPM:F0} rpm
            Engine: {(engine.engineRunning ? "runs" : "is off")}
            Steers up to {engine.maxSteerAngle:F1}°
            Air resistance: {car.airResistanceCurve.Evaluate(vehicle.speed):F0} N
            """) : "No car";
    }

    static void Show(MLabel label, string name, CarWheelController? controller)
    {
        label.IsShown = controller.Alive() != null;
        if (controller.Alive() is not { wheelCollider: var wheel } known)
            return;
        var hit = wheel.Hit;
        // A wheel without a ground hit shows a load of 0 N. Negative sideways slip gives a right
        // arrow, positive a left one, and exactly 0 none.
        label.text = string.Create(CultureInfo.InvariantCulture, $"""
            {name}
            Forward slip: {known.ForwardSlip:F3}
            Sideways slip: {known.SidewaysSlip:F3} {(known.SidewaysSlip < 0 ? "→" : known.SidewaysSlip > 0 ? "←" : "")}
            Load: {hit?.Force ?? 0:F0} N
            Torque: {wheel.MotorTorque:F0} Nm, brake: {wheel.BrakeTorque:F0} Nm
            Stiffness: {wheel.ForwardFriction.Stiffness:F2} ahead, {wheel.SidewaysFriction.Stiffness:F2} aside
            """);
    }
}
