namespace City.Neighbours;

/// <summary>How a neighbour spends the day. The order is that of <c>NpcGenerateType</c>.</summary>
enum Habit { Walks, Stands, Sits, Drives }
