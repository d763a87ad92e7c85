namespace CitySim.Navigation;

/// <summary>
/// Where a person or car was sent, and its progress on the way there. The target is the number of a pavement node for people, of a lane for
/// cars.
/// </summary>
public struct PathAgentComponent : IComponent
{
    PathStatus status;

    public int Target;

    /// <summary>Whether listeners still have to be told of the status.</summary>
    internal bool IsNew;

    public PathStatus Status
    {
        readonly get => status;
        set => (status, IsNew) = (value, value != PathStatus.WaitingForPath);
    }
}
