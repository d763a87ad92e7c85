namespace CitySim.Traffic;

/// <summary>
/// Data of a car on a path that other cars need: the place of its middle in metres along the path, half its length and its speed.
/// </summary>
public readonly record struct CarHashData(Entity Entity, float Progress, float HalfLength, float Speed)
{
    public float Front => Progress + HalfLength;

    public float Rear => Progress - HalfLength;
}
