namespace CitySim.Traffic;

/// <summary>Marks a car of the traffic.</summary>
public struct TrafficTag : IComponent;

/// <summary>Whether the car has a driver. Without one, it brakes and stands.</summary>
public struct HasDriverTag : IEnableable;

/// <summary>Requests the choice of the next path.</summary>
public struct TrafficNextTrafficNodeRequestTag : IEnableable;
