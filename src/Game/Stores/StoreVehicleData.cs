namespace Veyra.Gameplay.Modules.UI;

public sealed class StoreVehicleData : StoreData
{
    /// One for each vehicle that he owns.
    public List<int> OwnVehicleProductIds { get; } = [];

    public override void Clear() => OwnVehicleProductIds.Clear();
}
