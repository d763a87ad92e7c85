namespace CitySim.Traffic;

/// <summary>State of a car's request to enter the crossroad ahead.</summary>
public struct TrafficCrossingComponent : IComponent, IRemap
{
    /// <summary>The path through the crossroad that the car may enter, or -1.</summary>
    public int Allowed;

    /// <summary>Game time since which the car has waited, or 0 if it doesn't wait.</summary>
    public double Since;

    /// <summary>Game time at which the car looks for another route again.</summary>
    public double NextIdea;

    /// <summary>The car that prevents this one from entering.</summary>
    public Entity Blocker;

    /// <summary>The crossroad as the driver sees it in this frame.</summary>
    public CrossingView View;

    public void Remap(EntityMap map) => Blocker = map[Blocker];
}
