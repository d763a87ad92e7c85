namespace CitySim.Bridge;

/// <summary>Marks the entity of the player at this computer.</summary>
public struct PlayerTag : IComponent;
