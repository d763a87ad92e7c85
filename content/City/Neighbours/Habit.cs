namespace City.Neighbours;

/// What somebody does all day. The order is that of NpcGenerateType.
enum Habit { Walks, Stands, Sits, Drives }
