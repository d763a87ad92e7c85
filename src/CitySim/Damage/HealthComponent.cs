namespace CitySim.Damage;

/// Points of health, and the last blow to them.
public struct HealthComponent(int value) : IComponent
{
    public int MaxValue = value, Value = value;
    public Vector3 HitDirection, HitPosition;
    public float ForceMultiplier;

    /// The faction that dealt it, for what vehicles do.
    public int DamageDealerID;

    /// It was a bullet.
    public bool IsShot;

    public readonly bool IsAlive => Value > 0;
}
