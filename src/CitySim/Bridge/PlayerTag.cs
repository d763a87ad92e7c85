namespace CitySim.Bridge;

/// The entity of the one who plays here.
public struct PlayerTag : IComponent;
