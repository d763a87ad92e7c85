namespace CitySim.Roads;

/// <summary>
/// The housing of a traffic light: three lamps for cars, two for pedestrians, or two arrows for left turns. <c>Light</c> is the number of
/// the light cycle that it shows.
/// </summary>
public struct LightFrameData : IComponent
{
    public int Light;

    public bool IsForWalkers;

    public bool IsArrow;
}
