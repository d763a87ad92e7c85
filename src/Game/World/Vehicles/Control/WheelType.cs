namespace Veyra.World.Vehicles;

/// Which wheels the engine drives: the front ones, the rear ones, or all.
public enum WheelType { FWD, RWD, AWD, BIASED }
