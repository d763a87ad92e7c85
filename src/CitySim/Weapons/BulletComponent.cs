using CitySim.Damage;

namespace CitySim.Weapons;

/// <summary>A bullet in flight. It passes through everybody on the side that fired it.</summary>
public struct BulletComponent(FactionType faction, Vector3 muzzle) : IComponent, IRemap
{
    public FactionType FactionType = faction;

    public readonly Vector3 Muzzle = muzzle;

    /// <summary>Position before the last step. Everything between it and the current position is hit.</summary>
    public Vector3 Before = muzzle;

    /// <summary>Car of the person who fired, which the bullet doesn't hit.</summary>
    public Entity Car;

    public void Remap(EntityMap map) => Car = map[Car];

    internal static bool Hits(FactionType faction, FactionType other) => faction == FactionType.All || faction != other;
}
