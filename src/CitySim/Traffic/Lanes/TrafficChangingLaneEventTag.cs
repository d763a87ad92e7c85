namespace CitySim.Traffic.Lanes;

/// <summary>On while the car indicates a lane change or moves over.</summary>
public struct TrafficChangingLaneEventTag : IEnableable;
