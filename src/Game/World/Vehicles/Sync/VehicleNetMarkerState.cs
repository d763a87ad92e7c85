namespace Veyra.World.Vehicles;

/// Who moves a vehicle. Player, LocalNpc and LocalNoDriver: this client, which tells the server. Ped, RemoteNpc and RemoteNoDriver:
/// somebody else, whom it follows. None: that is decided in the next frame.
public enum VehicleNetMarkerState { Player, Ped, LocalNpc, RemoteNpc, LocalNoDriver, RemoteNoDriver, None }
