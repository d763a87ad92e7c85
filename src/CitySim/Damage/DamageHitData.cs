namespace CitySim.Damage;

/// A blow that somebody gets.
public readonly record struct DamageHitData(Entity DamagedEntity, int Damage, Vector3 HitDirection, Vector3 HitPosition,
    float ForceMultiplier = 1, int DamageDealerID = 0)
{
    public bool IsShot { get; init; }
}
