/*
 * Replaces the owned vehicles with those of a server message, so the message must carry the full
 * list.
 */
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.UI;

public sealed class StoreVehicleOperation : StoreOperation<StoreVehicleData>
{
    public void UpdateFromNetData(PlayerVehicleProto message)
    {
        _data.OwnVehicleProductIds.Clear();
        // A vehicle without BaseInfo is entered as 0, which keeps the count equal to the number of
        // vehicles.
        for (var i = 0; i < message.VehicleList.Count; i++)
            _data.OwnVehicleProductIds.Add(message.VehicleList[i].BaseInfo?.ProductId ?? 0);
    }
}
