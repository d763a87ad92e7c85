namespace Veyra.World.Animation;

/// How high one sits in a vehicle.
public enum SeatHeight { Low, Standard, High, Saddle }
