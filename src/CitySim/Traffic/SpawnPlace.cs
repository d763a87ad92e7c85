namespace CitySim.Traffic;

/// Somewhere on a path where a car may appear, as often as its chance says.
public readonly record struct SpawnPlace(int Path, float Progress, Vector3 Position, Vector3 Direction, float Chance = 1);
