namespace Veyra.World.Vehicles;

/// <summary>The input from all possible drivers of a vehicle.</summary>
public sealed class VehicleInputsComp : VehicleComp
{
    /// <summary>Input of the local player.</summary>
    public VehicleInputs PlayerRealInputs;

    /// <summary>Input of a driver on another client.</summary>
    public VehicleInputs NetProxyInputs;

    /// <summary>Input of an NPC driver whom this client simulates.</summary>
    public VehicleInputs LocalAIVehicleRealInput;

    /// <summary>The input of the current driver.</summary>
    public VehicleInputs Wishes =>
        OwnerVehicle.Driver == null ? default
        : OwnerVehicle.VehicleEngineComp.ExternalController ? LocalAIVehicleRealInput
        : OwnerVehicle.VehicleNetTransformComp.IsProxy() ? NetProxyInputs
        : OwnerVehicle.VehicleNetTransformComp.MarkerState == VehicleNetMarkerState.Player ? PlayerRealInputs : default;

    public void OnUpdate()
    {
        if (OwnerVehicle.Driver is { EntityType: EntityType.Player })
            PlayerRealInputs = InputManager.GetVehicleInputs(OwnerVehicle.Kind.Flies);
    }
}
