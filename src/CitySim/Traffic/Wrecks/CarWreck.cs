using Engine.Physics;

namespace CitySim.Traffic.Wrecks;

/// What is left of a car that has blown up, until nobody looks.
public readonly struct CarWreck(RigidBody body, int kind, double burnsSince) : IComponent
{
    public readonly RigidBody Body = body;
    public readonly int Kind = kind;
    public readonly double BurnsSince = burnsSince;
}
