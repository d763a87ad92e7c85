namespace CitySim.Navigation;

/// How far somebody has got who was sent somewhere.
public enum PathStatus { Default, WaitingForPath, AgentNotExist, TargetNotExist, NotFound, Found, OnTheWay, Complete }
