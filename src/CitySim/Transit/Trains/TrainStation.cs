namespace CitySim.Transit.Trains;

/// A stop of a train with rails of its own: metres along them, and the place on the pavement where people wait.
public readonly record struct TrainStation(float Distance, int StopNode);
