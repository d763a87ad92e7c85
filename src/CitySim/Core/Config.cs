namespace CitySim.Core;

/// <summary>
/// Component that holds one settings record of the simulation. There is one entity per type; the record is replaced as a whole, never
/// changed.
/// </summary>
public readonly struct Config<T>(T value) : IComponent where T : class
{
    public readonly T Value = value;
}
