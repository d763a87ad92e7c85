namespace CitySim.Transit;

public struct CarCapacityComponent(int capacity) : IComponent
{
    public int MaxCapacity = capacity;

    /// Seats that are free.
    public int AvailableCapacity = capacity;

    public readonly int Aboard => MaxCapacity - AvailableCapacity;
}
