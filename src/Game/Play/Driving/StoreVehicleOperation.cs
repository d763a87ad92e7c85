/*
 * Replaces the stored product IDs with those of a message, in its order; a vehicle without
 * BaseInfo is entered as 0.
 */
using Veyra.Protocol;

namespace Veyra.Play.Driving;

public sealed class StoreVehicleOperation : StoreOperation<StoreVehicleData>
{
    public void UpdateFromNetData(PlayerVehicleProto message)
    {
        data.OwnVehicleProductIds.Clear();
        for (var i = 0; i < message.VehicleList.Count; i++)
            data.OwnVehicleProductIds.Add(message.VehicleList[i].BaseInfo?.ProductId ?? 0);
    }
}
