namespace CitySim.Crowd;

/// On while somebody is on his way to where he was sent.
public struct CustomReachTargetTag : IEnableable;
