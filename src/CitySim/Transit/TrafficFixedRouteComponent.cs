namespace CitySim.Transit;

/// <summary>The route that a vehicle follows, either that of its line or one of its own, and the index of the current path.</summary>
public struct TrafficFixedRouteComponent : IComponent, IRemap
{
    public Entity RouteEntity;
    public int RouteNodeIndex;

    /// <summary>Whether the route ends instead of starting again.</summary>
    public bool EndsThere;

    /// <summary>
    /// Returns the next path, or -1 at the end of the route. If it lies beside the current one, the vehicle has to change lanes.
    /// </summary>
    public readonly int Next(ReadOnlySpan<FixedRouteNodeElement> way) =>
        EndsThere && RouteNodeIndex == way.Length - 1 ? -1 : way[(RouteNodeIndex + 1) % way.Length].PathKey;

    public void Remap(EntityMap map) => RouteEntity = map[RouteEntity];
}
