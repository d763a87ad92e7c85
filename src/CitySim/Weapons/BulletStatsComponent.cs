namespace CitySim.Weapons;

/// Metres a second, seconds that are left, and points of health that it takes.
public struct BulletStatsComponent() : IComponent
{
    public float FlySpeed = 130, LifeTime = 1;
    public int Damage = 10;
}
