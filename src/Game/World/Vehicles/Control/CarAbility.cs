using Veyra.Config;

namespace Veyra.World.Vehicles;

/// <summary>
/// Effects of the fitted parts on a vehicle. The values are factors, so 1 changes nothing, except for Boost, which is the share of power
/// that the boost key adds.
/// </summary>
public readonly record struct CarAbility(float Suspend = 1, float Torque = 1, float Brake = 1, float Speed = 1,
    float DownForce = 1, float Wheel = 1, float Boost = 0)
{
    internal CarAbility With(VehicleAppendix part) => new(Suspend * Factor(part.suspensionMultiple),
        Torque * Factor(part.maxEngineTorqueMultiple),
        Brake * Factor(part.brakeMultiple), Speed * Factor(part.maxSpeedMultiple),
        DownForce * Factor(part.downForceMultiple), Wheel * Factor(part.wheelRadiusMultiple),
        part.nOSPower < 0 ? 0 : Boost + part.nOSPower);

    static float Factor(float written) => written == 0 ? 1 : written;
}
