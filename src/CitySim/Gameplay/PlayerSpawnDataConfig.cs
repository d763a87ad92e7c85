namespace CitySim.Gameplay;

/// With how many the player begins, himself counted, and whether in a car of that model.
public sealed record PlayerSpawnDataConfig(int BandSize = 1, int? CarModel = null);
