namespace CitySim.Traffic.Avoidance;

/// <summary>On while the car is beside its lane or stands across it, and drives back.</summary>
public struct TrafficOutOfPathTag : IEnableable;
