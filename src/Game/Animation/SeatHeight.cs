namespace Veyra.Gameplay.Modules.BigWorld;

/// How high one sits in a vehicle.
public enum SeatHeight { Low, Standard, High }
