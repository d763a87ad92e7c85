namespace CitySim.Damage;

/// <summary>A hit that takes health from an entity.</summary>
public readonly record struct DamageHitData(Entity DamagedEntity, int Damage, Vector3 HitDirection, Vector3 HitPosition,
    float ForceMultiplier = 1, int DamageDealerID = 0)
{
    public bool IsShot { get; init; }
}
