using CitySim.Roads;

namespace CitySim.Traffic;

/// Which paths a car may use.
public struct TrafficTypeComponent(TrafficGroupType group) : IComponent
{
    public TrafficGroupType TrafficGroup = group;
}
