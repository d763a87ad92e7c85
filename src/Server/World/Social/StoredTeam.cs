namespace Veyra.Server.World;

/// <summary>A team, to be brought together again after a restart. Without members it has ended.</summary>
sealed record StoredTeam(ulong Leader, StoredMember[] Members);
