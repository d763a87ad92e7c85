namespace Veyra.Server.World;

/// How somebody takes what is done to him, by the numbers of the table Npc.
enum Temper { Shy, Calm, Grumpy, Tough, Proud }
