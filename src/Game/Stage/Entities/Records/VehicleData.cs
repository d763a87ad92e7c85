using Veyra.Protocol;

namespace Veyra.Stage.Entities;

public partial class VehicleData
{
    /// <summary>Time of the server in seconds when it last sent the vehicle's position.</summary>
    public double PlacedAt { get; private set; }

    partial void OnUpdated(VehicleDataUpdate message)
    {
        if (message.Transform != null)
            PlacedAt = DataManager.Interpolation.RemoteTimeStamp;
    }

    partial void OnReset() => PlacedAt = 0;
}
