namespace Veyra.Server.World;

/// <summary>A team as it is stored for a restart of the server. A team without members has ended.</summary>
sealed record StoredTeam(ulong Leader, StoredMember[] Members);
