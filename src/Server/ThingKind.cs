namespace Veyra.Server;

/// <summary>
/// A kind of usable things, as the builder describes it. AssetFlag and Guid are for clients. Seconds is the least time that a use takes,
/// DropGroup the loot, and Pause the seconds until the thing holds loot again. Supplies are given to each player once. A thing with Health
/// can be destroyed, and shows DamageStages on the way.
/// </summary>
sealed record ThingKind(int Id, string Name, int AssetFlag, string Guid, int[] Flags, float Reach, double Seconds,
    int DropGroup, double Pause,
    bool HasLooks, int Supplies = 0, double Health = 0, int[]? DamageStages = null);
