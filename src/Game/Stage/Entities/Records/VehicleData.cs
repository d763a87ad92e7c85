using Veyra.Protocol;

namespace Veyra.Stage.Entities;

public partial class VehicleData
{
    /// The server's time in seconds when it told last where the vehicle is.
    public double PlacedAt { get; private set; }

    partial void OnUpdated(VehicleDataUpdate message)
    {
        if (message.Transform != null)
            PlacedAt = DataManager.Interpolation.RemoteTimeStamp;
    }

    partial void OnReset() => PlacedAt = 0;
}
