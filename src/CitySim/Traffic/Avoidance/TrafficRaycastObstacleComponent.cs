using CitySim.Core;
using Engine.Physics;

namespace CitySim.Traffic.Avoidance;

/// The next vehicle on a car's way that isn't of the traffic.
public struct TrafficRaycastObstacleComponent : IComponent
{
    /// Metres from the bumper; without end when there is none.
    public float Gap;

    /// With which it drives the same way.
    public float Speed;

    public CarMarker? Marker;

    /// Set when it is no vehicle, but something that lies about.
    public Collider? Loose;

    /// A car that leans against it keeps it awake.
    internal static bool LiesStill(Collider thing) => thing.Body is not { } body || body.Velocity.LengthSquared() < 0.04f;
}
