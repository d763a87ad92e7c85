namespace CitySim.Crowd;

/// <summary>On while a person walks to a place to which the game has sent them.</summary>
public struct CustomReachTargetTag : IEnableable;
