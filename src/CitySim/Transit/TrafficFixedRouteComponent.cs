namespace CitySim.Transit;

/// The line on which a vehicle drives, and the path of it on which it is.
public struct TrafficFixedRouteComponent : IComponent, IRemap
{
    public Entity RouteEntity;
    public int RouteNodeIndex;

    public void Remap(EntityMap map) => RouteEntity = map[RouteEntity];
}
