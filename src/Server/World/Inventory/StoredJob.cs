using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>The stored form of a job in the city.</summary>
/// <param name="Quest">Row of the table WorldQuest.</param>
/// <param name="State">Whether the job is in progress, done or failed.</param>
/// <param name="Doors">Rows of the table DeliverPizzaPosition, and whether the player has delivered there.</param>
sealed record StoredJob(int Quest, WorldQuestState State, Dictionary<int, bool> Doors);
