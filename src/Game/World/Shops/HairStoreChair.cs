namespace Veyra.World.Shops;

/// <summary>The hairdresser's chair. Its player target lies on the ground below the hips of the seated player.</summary>
public sealed class HairStoreChair : StorePlace
{
    /// <summary>The part of the chair that turns with the player.</summary>
    public Transform? Seat;

    /// <summary>Degrees by which the seat turns before the player gets up.</summary>
    public float ExitTurn;
}
