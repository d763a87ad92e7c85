/*
 * Carries one set of driver input by value: the analogue controls as floats, jump and wheelie as
 * flags. A default instance is all zero and false.
 */
namespace Veyra.Base.Input;

/// <summary>The driver's input for a vehicle.</summary>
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
