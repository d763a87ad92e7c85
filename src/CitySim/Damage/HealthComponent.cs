namespace CitySim.Damage;

/// <summary>Health points of an entity, and data of the last hit.</summary>
public struct HealthComponent(int value) : IComponent
{
    public int MaxValue = value, Value = value;
    public Vector3 HitDirection, HitPosition;
    public float ForceMultiplier;

    /// <summary>The <see cref="FactionType"/> that caused the hit, as a number.</summary>
    public int DamageDealerID;

    /// <summary>Whether the hit was a bullet.</summary>
    public bool IsShot;

    public readonly bool IsAlive => Value > 0;
}
