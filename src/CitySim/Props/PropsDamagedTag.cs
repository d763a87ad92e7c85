namespace CitySim.Props;

/// The pole that carries it lies on the ground.
public struct PropsDamagedTag : IComponent;
