namespace CitySim.Damage;

/// <summary>On after a hit that the entity has survived, until its reaction has started.</summary>
public struct ProcessHitReactionTag : IEnableable;
