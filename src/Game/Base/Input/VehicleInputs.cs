namespace Veyra.Base.Input;

/// What the driver does with the controls of a vehicle.
public struct VehicleInputs
{
    public float throttleInput;
    public float brakeInput;
    public float steerInput;
    public float clutchInput;
    public float handbrakeInput;
    public float boostInput;
    public float pitchInput;
    public float yawInput;
    public float rollInput;
    public bool jumpInput;
    public bool wheelieInput;
}
