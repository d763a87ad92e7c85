namespace CitySim.Gameplay;

/// <summary>Saved data of a car that the player has left.</summary>
public sealed record CarData(int CarModel, int CurrentHealth, LocalTransform Place);
