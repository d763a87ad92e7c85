using Veyra.Protocol;

namespace Veyra.Stage.Entities;

public partial class VehicleStatusData
{
    /// <summary>ID of the current driver, or of the last one.</summary>
    public ulong DriverId { get; private set; }

    void FindDriver(PBList<VehicleSeatInfo> seats)
    {
        for (var i = 0; i < seats.Count; i++)
            if (seats[i].IsDriver)
                DriverId = seats[i].PassengerId;
    }

    partial void OnReset() => DriverId = 0;
}
