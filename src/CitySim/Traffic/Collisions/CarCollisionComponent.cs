namespace CitySim.Traffic.Collisions;

/// On from a hit until the driver has recovered from it.
public struct CarCollisionComponent : IEnableable
{
    /// With which the car slides, in metres and radians a second, beside what it drives.
    public Vector3 Push;
    public float Spin;

    /// When that ends, and when he drives on, in seconds of the game.
    public double Until, StandsUntil;

    internal Blow Blow;
}
