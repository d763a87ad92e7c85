namespace Veyra.World.Vehicles;

/// <summary>Which wheels the engine drives: front, rear or all.</summary>
public enum WheelType { FWD, RWD, AWD, BIASED }
