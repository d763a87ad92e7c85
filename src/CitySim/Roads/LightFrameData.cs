namespace CitySim.Roads;

/// <summary>
/// The housing of a traffic light, with three lamps for cars or two for pedestrians. <c>Light</c> is the number of the light cycle that it
/// shows.
/// </summary>
public struct LightFrameData : IComponent
{
    public int Light;

    public bool IsForWalkers;
}
