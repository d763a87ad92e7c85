using Veyra.Protocol;

namespace Veyra.Stage.Entities;

public partial class VehicleData
{
    /// <summary>Time of the server in seconds when it last sent the vehicle's position.</summary>
    public double PlacedAt { get; private set; }

    /// <summary>
    /// True if the server has refused the last reported position, and sent the vehicle's real one. It sends the status only with accepted
    /// ones.
    /// </summary>
    public bool IsPutBack { get; private set; }

    partial void OnUpdated(VehicleDataUpdate message)
    {
        if (message.Transform == null)
            return;
        PlacedAt = DataManager.Interpolation.RemoteTimeStamp;
        IsPutBack = message.VehicleStatus == null;
    }

    partial void OnReset() => (PlacedAt, IsPutBack) = (0, false);
}
