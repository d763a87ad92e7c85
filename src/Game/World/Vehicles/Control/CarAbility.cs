using Veyra.Config;

namespace Veyra.World.Vehicles;

/// What its fitted parts make of a vehicle: factors, so 1 changes nothing.
public readonly record struct CarAbility(float Suspend = 1, float Torque = 1, float Brake = 1, float Speed = 1, float DownForce = 1)
{
    internal CarAbility With(VehicleAppendix part) => new(Suspend * Factor(part.suspensionMultiple), Torque * Factor(part.maxEngineTorqueMultiple),
        Brake * Factor(part.brakeMultiple), Speed * Factor(part.maxSpeedMultiple), DownForce * Factor(part.downForceMultiple));

    static float Factor(float written) => written == 0 ? 1 : written;
}
