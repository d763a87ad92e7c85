using Engine.Physics;

namespace CitySim.Traffic.Wrecks;

/// <summary>The wreck of a car that has exploded. It is removed when nobody sees it.</summary>
public readonly struct CarWreck(RigidBody body, int kind, double burnsSince) : IComponent
{
    public readonly RigidBody Body = body;
    public readonly int Kind = kind;
    public readonly double BurnsSince = burnsSince;
}
