/*
 * Gives vehicle components typed access to their owner from OnAdd until OnClear resets it.
 */
namespace Veyra.World.Vehicles;

public abstract class VehicleComp : Comp
{
    public Vehicle OwnerVehicle { get; private set; } = null!;

    protected override void OnAdd(ICompOwner owner) => OwnerVehicle = (Vehicle)owner;

    protected override void OnClear() => OwnerVehicle = null!;
}
