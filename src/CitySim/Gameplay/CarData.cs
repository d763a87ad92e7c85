namespace CitySim.Gameplay;

/// A car that the player has left somewhere.
public sealed record CarData(int CarModel, int CurrentHealth, LocalTransform Place);
