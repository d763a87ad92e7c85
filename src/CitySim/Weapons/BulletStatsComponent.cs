namespace CitySim.Weapons;

/// <summary>Speed in metres per second, remaining time in seconds, and damage of a bullet in health points.</summary>
public struct BulletStatsComponent() : IComponent
{
    public float FlySpeed = 130, LifeTime = 1;
    public int Damage = 10;
}
