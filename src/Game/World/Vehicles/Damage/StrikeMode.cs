namespace Veyra.World.Vehicles;

/// On which side of whom it hit a vehicle was.
public enum StrikeMode { Backward, Forward, Right, Left }
