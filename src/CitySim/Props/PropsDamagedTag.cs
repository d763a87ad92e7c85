namespace CitySim.Props;

/// <summary>Marks a traffic light whose pole was knocked over.</summary>
public struct PropsDamagedTag : IComponent;
