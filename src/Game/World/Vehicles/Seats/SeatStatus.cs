namespace Veyra.World.Vehicles;

/// Registered: the local player is on his way to it. Only this client knows that.
public enum SeatStatus { Empty, Occupied, Registered }
