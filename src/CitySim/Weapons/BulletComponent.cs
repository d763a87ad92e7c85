using CitySim.Damage;

namespace CitySim.Weapons;

/// Something that was fired. It passes all who belong to the same side.
public struct BulletComponent(FactionType faction, Vector3 muzzle) : IComponent
{
    public FactionType FactionType = faction;

    public readonly Vector3 Muzzle = muzzle;

    /// Where it was before the last step: whatever lies between is hit.
    public Vector3 Before = muzzle;

    internal static bool Hits(FactionType faction, FactionType other) => faction == FactionType.All || faction != other;
}
