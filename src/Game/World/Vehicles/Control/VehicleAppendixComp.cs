using Veyra.Config;

namespace Veyra.World.Vehicles;

/// The parts that its owner has had fitted. Only vehicles of somebody's own have it.
public sealed class VehicleAppendixComp : VehicleComp, IUpdate
{
    /// Of the parts that are counted already.
    int known;

    void IUpdate.OnUpdate(float dt)
    {
        if (OwnerVehicle is not { Data.BaseInfo.AppendixList: { } fitted, VehicleEngineComp.CurrentVehicleControl: CarControl car })
            return;
        var sum = 0;
        foreach (var id in fitted)
            sum = sum * 31 + id;
        if (sum == known)
            return;
        known = sum;
        var ability = new CarAbility(1);
        CarTyreConfigs? tyres = null;
        foreach (var id in fitted)
            if (ConfigLoader.VehicleAppendixMap.TryGetValue(id, out var part) && IsValid(part, OwnerVehicle.vehicleConfigId))
            {
                tyres = ConfigLoader.CarTyreConfigsMap.GetValueOrDefault(part.carTyreConfig) ?? tyres;
                ability = new(ability.Suspend * Factor(part.suspensionMultiple), ability.Torque * Factor(part.maxEngineTorqueMultiple),
                    ability.Brake * Factor(part.brakeMultiple), ability.Speed * Factor(part.maxSpeedMultiple), ability.DownForce * Factor(part.downForceMultiple));
            }
        car.Fit(ability);
        car.UpdateWheelModeByConfig(tyres);
    }

    /// A part without a list fits all.
    public static bool IsValid(VehicleAppendix part, int vehicleConfigId) =>
        part.vaildCarType.Count == 0 || part.vaildCarType.Contains(vehicleConfigId);

    static float Factor(float written) => written == 0 ? 1 : written;

    protected override void OnClear()
    {
        known = 0;
        base.OnClear();
    }
}
