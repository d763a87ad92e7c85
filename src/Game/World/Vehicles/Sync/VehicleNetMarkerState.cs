namespace Veyra.World.Vehicles;

/// <summary>
/// Which client moves a vehicle. Player, LocalNpc and LocalNoDriver stand for this client, Ped, RemoteNpc and RemoteNoDriver for another.
/// None means that it isn't decided yet, or that the vehicle can't be used.
/// </summary>
public enum VehicleNetMarkerState { Player, Ped, LocalNpc, RemoteNpc, LocalNoDriver, RemoteNoDriver, None }
