namespace Veyra.World.Vehicles;

/// <summary>Side of the victim on which a vehicle hit them.</summary>
public enum StrikeMode { Backward, Forward, Right, Left }
