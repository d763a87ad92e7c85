namespace CitySim.Traffic;

/// <summary>A place on a path where a car may appear, with a chance from 0 to 1.</summary>
public readonly record struct SpawnPlace(int Path, float Progress, Vector3 Position, Vector3 Direction, float Chance = 1);
