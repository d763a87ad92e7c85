namespace Veyra.Server.World;

/// <summary>How many stars a role has, whether it is in passive mode, and the Unix second from which it may be again.</summary>
sealed record PoliceRecord(uint Stars, bool IsPassive, ulong PauseEndsAt);
