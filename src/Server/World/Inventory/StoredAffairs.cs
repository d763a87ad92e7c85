namespace Veyra.Server.World;

/// <summary>What is kept of a player's affairs.</summary>
/// <param name="Contacts">Whom he can ring up: rows of the table Contact.</param>
/// <param name="Liking">How much dancers like him, by their rows.</param>
/// <param name="Job">The job that he has begun, or whose end he hasn't read yet.</param>
/// <param name="Wheel">The cell of the bag that each slot of the weapon wheel offers.</param>
sealed record StoredAffairs(int[] Contacts, Dictionary<int, int> Liking, StoredJob? Job, Dictionary<int, int> Wheel);
