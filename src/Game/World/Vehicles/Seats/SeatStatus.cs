namespace Veyra.World.Vehicles;

/// <summary>Registered means that the local player is on the way to the seat. Other clients don't know this state.</summary>
public enum SeatStatus { Empty, Occupied, Registered }
