namespace CitySim.Traffic;

/// Whether a car may drive into the crossroad before it.
public struct TrafficCrossingComponent : IComponent, IRemap
{
    /// The path onto which it may drive, or -1.
    public int Allowed;

    /// Since when it waits, in seconds of the game; 0 while it doesn't.
    public double Since;

    /// When it thinks of another way again.
    public double NextIdea;

    /// Who is in its way there.
    public Entity Blocker;

    /// Of this frame.
    public CrossingView View;

    public void Remap(EntityMap map) => Blocker = map[Blocker];
}
