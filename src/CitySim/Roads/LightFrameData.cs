namespace CitySim.Roads;

/// A housing with three lamps, which show what the lights of this number do.
public struct LightFrameData : IComponent
{
    public int Light;
}
