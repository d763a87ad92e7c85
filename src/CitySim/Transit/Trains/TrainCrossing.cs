namespace CitySim.Transit.Trains;

/// Where a train with rails of its own goes over a road: metres along them, and the number of the light that waits for it.
public readonly record struct TrainCrossing(float Distance, int Light);
