namespace CitySim.Crowd.Bodies;

/// On while his body moves its owner, and not the simulation.
public struct CustomMovementTag : IEnableable;
