namespace Veyra.Server.World;

/// <summary>A cell of a bag, with a heap or a weapon in it, or with neither.</summary>
sealed record Cell(int Number, Heap? Heap = null, OwnedWeapon? Weapon = null)
{
    internal bool IsEmpty => Heap == null && Weapon == null;
}
