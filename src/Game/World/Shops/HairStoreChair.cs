namespace Veyra.World.Shops;

/// The hairdresser's chair. Its target lies on the ground below the hips of who sits in it.
public sealed class HairStoreChair : StorePlace
{
    /// What turns with him, and by how many degrees before he gets up.
    public Transform? Seat;

    public float ExitTurn;
}
