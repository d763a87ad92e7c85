using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>A job in the city.</summary>
/// <param name="Quest">The row of the table WorldQuest.</param>
/// <param name="Doors">Rows of the table DeliverPizzaPosition, and whether he has been there.</param>
sealed record StoredJob(int Quest, WorldQuestState State, Dictionary<int, bool> Doors);
