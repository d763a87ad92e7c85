namespace Veyra.Server;

/// What the builder says of a kind of thing. AssetFlag and Guid are for the clients; Seconds is the least that using it takes, DropGroup
/// what it holds, and after Pause seconds it holds that again.
/// Of Supplies each player gets something once. What has Health can be destroyed, and shows DamageStages on the way.
sealed record ThingKind(int Id, string Name, int AssetFlag, string Guid, int[] Flags, float Reach, double Seconds, int DropGroup, double Pause,
    bool HasLooks, int Supplies = 0, double Health = 0, int[]? DamageStages = null);
