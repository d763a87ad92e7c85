namespace CitySim.Crowd;

/// How somebody looks: places in the catalogue.
public struct PedestrianSkinComponent : IComponent
{
    public int Figure, Outfit, FirstColor;
}
