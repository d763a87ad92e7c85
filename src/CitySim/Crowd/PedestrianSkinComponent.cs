namespace CitySim.Crowd;

/// <summary>Look of a person as indices into the <see cref="CrowdCatalogue"/>.</summary>
public struct PedestrianSkinComponent : IComponent
{
    public int Figure, Outfit, FirstColor;
}
