namespace Veyra.Server.World;

/// <summary>What is stored of a player's hands.</summary>
/// <param name="Items">Items that the role gets as soon as the bag has room for all of them.</param>
/// <param name="Held">The item in the hand; 0 for none.</param>
sealed record WaitingThings(int[] Items, int Held = 0);
