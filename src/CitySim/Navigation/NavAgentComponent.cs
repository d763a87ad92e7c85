namespace CitySim.Navigation;

/// On everybody who may leave his straight way to walk round cars.
public struct NavAgentComponent : IComponent
{
    internal WayOnGround Way;

    /// When he looks ahead again, and when he looks for a way; 0 while he needs none.
    internal double LooksAt, SearchesAt;

    /// Where the way leads. Whoever changes his mind forgets it.
    internal Vector3 PathEndPosition;
}
