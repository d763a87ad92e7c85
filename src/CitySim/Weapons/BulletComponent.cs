using CitySim.Damage;

namespace CitySim.Weapons;

/// Something that was fired. It passes all who belong to the same side.
public struct BulletComponent(FactionType faction, Vector3 muzzle) : IComponent, IRemap
{
    public FactionType FactionType = faction;

    public readonly Vector3 Muzzle = muzzle;

    /// Where it was before the last step: whatever lies between is hit.
    public Vector3 Before = muzzle;

    /// The car of whoever fired it, over which he can shoot.
    public Entity Car;

    public void Remap(EntityMap map) => Car = map[Car];

    internal static bool Hits(FactionType faction, FactionType other) => faction == FactionType.All || faction != other;
}
