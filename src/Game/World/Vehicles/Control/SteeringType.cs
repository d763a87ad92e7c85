namespace Veyra.World.Vehicles;

/// How far the wheels turn at which speed.
public enum SteeringType { Curve, Simple, Constant }
