namespace Veyra.World.Vehicles;

/// <summary>How the maximum steering angle depends on the speed.</summary>
public enum SteeringType { Curve, Simple, Constant }
