namespace CitySim.Core;

/// Switched on to have its owner removed. Whoever has it also goes when he is culled.
public struct PooledEventTag : IEnableable;
