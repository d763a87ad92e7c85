namespace Veyra.World.Shops;

/// <summary>Marks a place on a shelf or wall where an item for sale is displayed.</summary>
public sealed class ItemDisplay : Component;
