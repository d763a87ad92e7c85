namespace Veyra.Base.Input;

/// <summary>Returns the driver's input. It comes from the on-screen controls on phones, and from keys and gamepads elsewhere.</summary>
public sealed partial class InputManager
{
    /// <summary>
    /// Reads the driver's input. While flying, the arrow keys and the left stick control pitch and roll instead of steering and throttle.
    /// </summary>
    public static VehicleInputs GetVehicleInputs(bool flies = false)
    {
        ref var inputs = ref p_instance!.v_Inputs;
        if (Define.platformType == EPlatformType.Mobile)
            return inputs;
        var keys = PlayerControls.Vehicle;
        return inputs = new VehicleInputs
        {
            throttleInput = (flies ? keys.FlightThrottle : keys.Throttle).Value.X,
            brakeInput = (flies ? keys.FlightBrake : keys.Brake).Value.X,
            steerInput = (flies ? keys.Rudder : keys.Steering).Value.X,
            handbrakeInput = keys.Handbrake.Value.X,
            boostInput = keys.NOS.Value.X,
            clutchInput = keys.Clutch.Value.X,
            yawInput = keys.YawInput.Value.X,
            rollInput = keys.RollInput.Value.X,
            pitchInput = keys.PitchInput.Value.X,
            jumpInput = keys.BicycleJump.Value.X > 0,
            wheelieInput = keys.BikeWheelie.Value.X > 0,
        };
    }

    /// <summary>Returns the direction in which a player on the roof of a car leans: -1 for left, 1 for right, 0 for neither.</summary>
    public static int GetSurfTilt()
    {
        const float pushed = 0.3f;
        if (Define.platformType == EPlatformType.Mobile)
            return MathF.Sign(p_instance!.v_Inputs.steerInput);
        var keys = PlayerControls.CarSurf;
        return (keys.TiltRight.Value.X > pushed ? 1 : 0) - (keys.TiltLeft.Value.X > pushed ? 1 : 0);
    }

    /// <summary>Returns the input as it was last read.</summary>
    public static VehicleInputs GetVehicleInputsMalloc() => p_instance!.v_Inputs;

    public static void SetUIVehicleThrottle(float value) => p_instance!.v_Inputs.throttleInput = value;
    public static void SetUIVehicleBrake(float value) => p_instance!.v_Inputs.brakeInput = value;
    public static void SetUIVehicleSteerInput(float value) => p_instance!.v_Inputs.steerInput = value;
    public static void SetUIVehicleHandBrake(float value) => p_instance!.v_Inputs.handbrakeInput = value;
    public static void SetUIVehiclePitch(float value) => p_instance!.v_Inputs.pitchInput = value;
    public static void SetUIVehicleYaw(float value) => p_instance!.v_Inputs.yawInput = value;
    public static void SetUIVehicleRoll(float value) => p_instance!.v_Inputs.rollInput = value;
    public static void SetUIVehicleJump(bool value) => p_instance!.v_Inputs.jumpInput = value;
    public static void SetUIVehicleWheelie(bool value) => p_instance!.v_Inputs.wheelieInput = value;

    public static void EnableVehicleControl() => PlayerControls.Vehicle.IsEnabled = true;
    public static void DisableVehicleControl() => PlayerControls.Vehicle.IsEnabled = false;

    public static void SwitchWeaponOnVehicle(float value)
    {
        if (value > 0)
            EventManager.SendEvent(VehicleKeyEvents.TrySwitchWeaponOnVehicle);
    }

    public static void HonkVehicleHorn(bool honking) => EventManager.SendEvent(VehicleKeyEvents.HonkVehicleHorn, honking);
    public static void PassengerSwitchToSeat(int index) => EventManager.SendEvent(VehicleKeyEvents.PassengerSwitchToSeat, index);
}
