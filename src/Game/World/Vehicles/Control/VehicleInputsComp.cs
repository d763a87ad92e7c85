namespace Veyra.World.Vehicles;

/// What those who may drive a vehicle want it to do. Its controller takes the first that applies.
public sealed class VehicleInputsComp : VehicleComp
{
    /// Of the local player.
    public VehicleInputs PlayerRealInputs;

    /// Of a driver elsewhere.
    public VehicleInputs NetProxyInputs;

    /// Of a driver whom this client thinks for.
    public VehicleInputs LocalAIVehicleRealInput;

    /// Of the first that applies: a driver whom this client thinks for, one elsewhere, the local player.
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
