namespace CitySim.Roads;

/// A housing with three lamps, or with two for those on foot, which show what the lights of this number do.
public struct LightFrameData : IComponent
{
    public int Light;

    public bool IsForWalkers;
}
