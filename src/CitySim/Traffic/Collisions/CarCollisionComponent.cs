namespace CitySim.Traffic.Collisions;

/// <summary>State of a car that was hit. Switched on until the driver has recovered.</summary>
public struct CarCollisionComponent : IEnableable
{
    /// <summary>Sliding velocity in metres per second, added to the car's own movement.</summary>
    public Vector3 Push;
    /// <summary>Rotation of the sliding car in radians per second.</summary>
    public float Spin;

    /// <summary>Game time in seconds at which the sliding ends.</summary>
    public double Until;

    /// <summary>Game time in seconds at which the driver drives on.</summary>
    public double StandsUntil;

    internal Blow Blow;
}
