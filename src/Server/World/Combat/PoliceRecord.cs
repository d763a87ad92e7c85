namespace Veyra.Server.World;

/// <summary>
/// The stored wanted level of a role, whether it is in passive mode, and the Unix time in seconds from which it may enter that again.
/// </summary>
sealed record PoliceRecord(uint Stars, bool IsPassive, ulong PauseEndsAt);
