namespace Veyra.Server.World;

/// <summary>Items that a role gets as soon as the bag has room for all of them.</summary>
sealed record WaitingThings(int[] Items);
