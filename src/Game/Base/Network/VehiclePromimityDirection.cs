namespace Veyra.Base.Network;

/// <summary>Side of a vehicle on which something is.</summary>
public enum VehiclePromimityDirection { Front, Rear, Left, Right }
