namespace CitySim.Crowd.Bodies;

/// <summary>On while a person's body object moves the entity, instead of the simulation.</summary>
public struct CustomMovementTag : IEnableable;
