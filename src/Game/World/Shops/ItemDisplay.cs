namespace Veyra.World.Shops;

/// Where a good stands on a shelf or hangs on a wall.
public sealed class ItemDisplay : Component;
