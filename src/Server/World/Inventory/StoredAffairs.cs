namespace Veyra.Server.World;

/// <summary>The stored form of a player's affairs: contacts, job and weapon wheel.</summary>
/// <param name="Contacts">Rows of the table Contact that the player can call.</param>
/// <param name="Liking">How much each dancer likes the player, by the row of her contact.</param>
/// <param name="Job">The current job, or a finished one whose result the player hasn't read yet.</param>
/// <param name="Wheel">Cell of the bag for each slot of the weapon wheel.</param>
sealed record StoredAffairs(int[] Contacts, Dictionary<int, int> Liking, StoredJob? Job, Dictionary<int, int> Wheel);
