namespace CitySim.Transit;

/// On each car of whatever runs on rails.
public struct TrainComponent : IComponent
{
    /// Metres from its middle to each of the two places where it turns on the rails.
    public float Bogie;

    /// From the middle of the car ahead to its own.
    public float WagonOffset;
}
