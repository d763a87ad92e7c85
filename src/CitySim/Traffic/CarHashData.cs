namespace CitySim.Traffic;

/// What others need to know of a car on a path.
public readonly record struct CarHashData(Entity Entity, float Progress, float HalfLength, float Speed)
{
    public float Front => Progress + HalfLength;

    public float Rear => Progress - HalfLength;
}
