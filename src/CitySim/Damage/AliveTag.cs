namespace CitySim.Damage;

/// <summary>On while the entity has health left.</summary>
public struct AliveTag : IEnableable;
