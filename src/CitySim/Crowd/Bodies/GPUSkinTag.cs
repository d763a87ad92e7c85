namespace CitySim.Crowd.Bodies;

/// On while the crowd draws its owner. Off, a body of scene objects does: never both.
public struct GPUSkinTag : IEnableable;
