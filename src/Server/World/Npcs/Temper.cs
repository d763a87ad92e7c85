namespace Veyra.Server.World;

/// <summary>Determines how a person reacts, by the numbers of the column behaviorType in the table Npc.</summary>
enum Temper { Shy, Calm, Grumpy, Tough, Proud }
