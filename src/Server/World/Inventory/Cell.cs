namespace Veyra.Server.World;

/// <summary>A numbered cell of a bag. It holds a heap, a weapon, or nothing.</summary>
sealed record Cell(int Number, Heap? Heap = null, OwnedWeapon? Weapon = null)
{
    internal bool IsEmpty => Heap == null && Weapon == null;
}
