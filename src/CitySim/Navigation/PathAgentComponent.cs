namespace CitySim.Navigation;

/// <summary>The target of an agent that was sent somewhere, as a number in its own graph, and its progress.</summary>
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
