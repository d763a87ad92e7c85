namespace CitySim.Transit;

/// The way that a vehicle drives, of its line or its own, and the path of it on which it is.
public struct TrafficFixedRouteComponent : IComponent, IRemap
{
    public Entity RouteEntity;
    public int RouteNodeIndex;

    /// It doesn't go round.
    public bool EndsThere;

    /// The path after this one, or -1 at its end. It may lie beside this one: then the vehicle has to change lanes.
    public readonly int Next(ReadOnlySpan<FixedRouteNodeElement> way) =>
        EndsThere && RouteNodeIndex == way.Length - 1 ? -1 : way[(RouteNodeIndex + 1) % way.Length].PathKey;

    public void Remap(EntityMap map) => RouteEntity = map[RouteEntity];
}
