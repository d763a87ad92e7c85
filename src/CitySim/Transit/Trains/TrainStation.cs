namespace CitySim.Transit.Trains;

/// <summary>A station on a separate track: the distance in metres along the track, and the pavement node where people wait.</summary>
public readonly record struct TrainStation(float Distance, int StopNode);
