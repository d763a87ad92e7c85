namespace CitySim.Transit;

/// <summary>Data of a car that runs on rails.</summary>
public struct TrainComponent : IComponent
{
    /// <summary>Distance in metres from the middle of the car to each of its two bogies.</summary>
    public float Bogie;

    /// <summary>Distance in metres from the middle of the car ahead to the middle of this one.</summary>
    public float WagonOffset;
}
