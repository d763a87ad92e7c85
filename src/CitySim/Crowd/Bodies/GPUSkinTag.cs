namespace CitySim.Crowd.Bodies;

/// <summary>On while the crowd draws the person; off while a body object does.</summary>
public struct GPUSkinTag : IEnableable;
