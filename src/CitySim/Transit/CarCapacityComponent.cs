namespace CitySim.Transit;

public struct CarCapacityComponent(int capacity) : IComponent
{
    public int MaxCapacity = capacity;

    /// <summary>Number of free seats.</summary>
    public int AvailableCapacity = capacity;

    public readonly int Aboard => MaxCapacity - AvailableCapacity;
}
