namespace CitySim.Traffic.Avoidance;

/// It is beside its lane or stands across it, and finds its way back.
public struct TrafficOutOfPathTag : IEnableable;
