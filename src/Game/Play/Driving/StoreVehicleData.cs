namespace Veyra.Play.Driving;

public sealed class StoreVehicleData : StoreData
{
    /// One for each vehicle that he owns.
    public List<int> OwnVehicleProductIds { get; } = [];

    public override void Clear() => OwnVehicleProductIds.Clear();
}
