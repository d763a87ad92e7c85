namespace CitySim.Crowd;

/// <summary>Off while a person is on the road, where cars have to stop.</summary>
public struct OnPavementTag : IEnableable;
