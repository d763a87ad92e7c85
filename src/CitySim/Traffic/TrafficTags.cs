namespace CitySim.Traffic;

/// The entity is a car of the traffic.
public struct TrafficTag : IComponent;

/// Off: nobody drives it, so it brakes and stands.
public struct HasDriverTag : IEnableable;

/// It looks for the path after its present one.
public struct TrafficNextTrafficNodeRequestTag : IEnableable;
