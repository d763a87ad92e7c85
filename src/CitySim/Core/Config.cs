namespace CitySim.Core;

/// Settings of the simulation: one entity carries each kind. The record never changes; another one may take its place at any time.
public readonly struct Config<T>(T value) : IComponent where T : class
{
    public readonly T Value = value;
}
