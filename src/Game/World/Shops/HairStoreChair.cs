namespace Veyra.World.Shops;

/// The hairdresser's chair. Its target lies on the ground below the hips of who sits in it.
public sealed class HairStoreChair : StorePlace;
