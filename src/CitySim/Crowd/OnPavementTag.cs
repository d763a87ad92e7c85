namespace CitySim.Crowd;

/// Off while somebody is on the road, where cars have to stop for him.
public struct OnPavementTag : IEnableable;
