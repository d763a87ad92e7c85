namespace CitySim.Damage;

/// Off when somebody has no health left.
public struct AliveTag : IEnableable;
