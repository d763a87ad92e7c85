namespace CitySim.Transit.Trains;

/// <summary>
/// A place where a separate track crosses a road: the distance in metres along the track, and the number of the light that the train
/// triggers.
/// </summary>
public readonly record struct TrainCrossing(float Distance, int Light);
