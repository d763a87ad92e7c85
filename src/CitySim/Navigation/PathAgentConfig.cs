namespace CitySim.Navigation;

public sealed record PathAgentConfig
{
    /// <summary>Most searches in one frame, at least 1. If there are more requests, the next two frames have no searches.</summary>
    public int AgentCount { get; init; } = 50;
}
