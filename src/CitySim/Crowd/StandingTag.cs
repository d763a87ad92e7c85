namespace CitySim.Crowd;

/// Off when a car has run somebody over.
public struct StandingTag : IEnableable;
