namespace Veyra.World.Interaction;

/// placeholder
public sealed class FruitTree : Component;
