using CitySim.Roads;

namespace CitySim.Traffic;

/// <summary>The traffic group of a car, which decides what paths it may use.</summary>
public struct TrafficTypeComponent(TrafficGroupType group) : IComponent
{
    public TrafficGroupType TrafficGroup = group;
}
