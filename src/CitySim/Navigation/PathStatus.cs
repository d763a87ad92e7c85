namespace CitySim.Navigation;

/// <summary>Progress of an agent that was sent somewhere.</summary>
public enum PathStatus { Default, WaitingForPath, AgentNotExist, TargetNotExist, NotFound, Found, OnTheWay, Complete }
