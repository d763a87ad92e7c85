namespace CitySim.Core;

/// <summary>
/// Marks an entity that <see cref="PoolEntitySystem"/> destroys when this tag is switched on, or when the entity is too far away.
/// </summary>
public struct PooledEventTag : IEnableable;
