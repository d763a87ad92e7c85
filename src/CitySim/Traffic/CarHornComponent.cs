namespace CitySim.Traffic;

/// When its driver honks again at the earliest, in seconds of the game; 0 when he hasn't yet.
public struct CarHornComponent : IComponent
{
    public double NextHornTime;
}
