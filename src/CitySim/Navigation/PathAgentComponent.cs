namespace CitySim.Navigation;

/// On whoever was sent somewhere: where to, as a number of his own ways, and how he gets on.
public struct PathAgentComponent : IComponent
{
    PathStatus status;

    public int Target;

    /// Nobody was told of the status yet.
    internal bool IsNew;

    public PathStatus Status
    {
        readonly get => status;
        set => (status, IsNew) = (value, value != PathStatus.WaitingForPath);
    }
}
