namespace CitySim.Roads;

/// <summary>
/// The housing of a traffic light: three lamps for cars, two for pedestrians, or two arrows for left turns. <c>Light</c> is the number of
/// the light cycle that it shows.
/// </summary>
public struct LightFrameData : IComponent
{
    public int Light;

    /// <summary>Side to which an arm with the same lamps for cars reaches: 1 to the right, -1 to the left, or 0 if there is none.</summary>
    public int Arm;

    public bool IsForWalkers;

    public bool IsArrow;
}
