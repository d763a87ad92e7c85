namespace CitySim.Traffic.Lanes;

/// It indicates that it wants to the lane beside its own, or is on its way there.
public struct TrafficChangingLaneEventTag : IEnableable;
