namespace CitySim.Traffic;

/// <summary>Earliest game time in seconds at which the driver honks again; 0 if the driver hasn't honked yet.</summary>
public struct CarHornComponent : IComponent
{
    public double NextHornTime;
}
