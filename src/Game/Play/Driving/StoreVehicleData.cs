namespace Veyra.Play.Driving;

public sealed class StoreVehicleData : StoreData
{
    /// <summary>Product IDs of the player's vehicles, one for each vehicle.</summary>
    public List<int> OwnVehicleProductIds { get; } = [];

    public override void Clear() => OwnVehicleProductIds.Clear();
}
