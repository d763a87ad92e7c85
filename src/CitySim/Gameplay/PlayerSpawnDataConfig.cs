namespace CitySim.Gameplay;

/// <summary>Number of characters at the start, including the player, and the model of the car in which they begin, if any.</summary>
public sealed record PlayerSpawnDataConfig(int BandSize = 1, int? CarModel = null);
