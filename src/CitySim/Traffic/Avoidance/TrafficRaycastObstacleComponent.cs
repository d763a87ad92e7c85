using CitySim.Core;
using Engine.Physics;

namespace CitySim.Traffic.Avoidance;

/// <summary>The next obstacle on a car's way that isn't part of the traffic, such as a player's vehicle.</summary>
public struct TrafficRaycastObstacleComponent : IComponent
{
    /// <summary>Distance in metres from the bumper; infinite if there is no obstacle.</summary>
    public float Gap;

    /// <summary>
    /// Distance in metres from the bumper to the nearest standing vehicle beside which there is little room; infinite if there is none.
    /// </summary>
    public float CloseBy;

    /// <summary>Speed of the obstacle in the car's direction, in metres per second.</summary>
    public float Speed;

    public CarMarker? Marker;

    /// <summary>The obstacle if it is a loose object instead of a vehicle.</summary>
    public Collider? Loose;

    /// <summary>
    /// Returns whether a loose object doesn't move. Its physical sleep state is no help, because a car that touches it keeps it awake.
    /// </summary>
    internal static bool LiesStill(Collider thing) => thing.Body is not { } body || body.Velocity.LengthSquared() < 0.04f;
}
