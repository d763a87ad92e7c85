namespace CitySim.Navigation;

public sealed record PathAgentConfig
{
    /// So many ways are looked for in one frame, at least one. When more are wanted, two frames pass before the next ones.
    public int AgentCount { get; init; } = 50;
}
