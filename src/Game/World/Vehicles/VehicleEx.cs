/*
 * Answers questions about a vehicle's seats from its configuration and current state, without
 * changing anything.
 */
using Veyra.Config;

namespace Veyra.World.Vehicles;

public static class VehicleEx
{
    /// <summary>
    /// The driver has seat 0 with LeftDriver and seat 1 with any other type.
    /// </summary>
    public static bool IsSeatDriverSeat(this Vehicle vehicle, int seatIndex) =>
        seatIndex == (vehicle.VehicleConfig.driverSeatType == ConfigEnum.VehicleDriverType.LeftDriver ? 0 : 1);

    /// <summary>Returns true if the vehicle is destroyed and the local player no longer sits in it.</summary>
    public static bool ReadyForDead(this Vehicle vehicle) =>
        vehicle.Data?.BaseStatus is { IsDead: true }
        && !Array.Exists(vehicle.seats, static seat => seat.Alive() is { HaveLocalChildren: true });

    public static int GetOnVehicleMemeberCount(this Vehicle vehicle)
    {
        var count = 0;
        // Seats without a user, or whose user is no longer alive, don't count.
        foreach (var seat in vehicle.seats)
            if (seat.Alive()?.User.Alive() != null)
                count++;
        return count;
    }

    /// <summary>
    /// The seat index must be a valid index into vehicleEnterPoints.
    /// </summary>
    public static Vector3 GetSeatEnterPoint(this Vehicle vehicle, int seatIndex) => vehicle.vehicleEnterPoints[seatIndex].Position;
}
