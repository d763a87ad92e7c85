namespace Veyra.World.Vehicles;

/// What its fitted parts make of a car: factors, so 1 changes nothing.
public readonly record struct CarAbility(float Suspend = 1, float Torque = 1, float Brake = 1, float Speed = 1, float DownForce = 1);
