namespace Veyra.Server.World;

/// <summary>A stored member of a team. Number determines the member's colour; JoinedAt is a Unix time in seconds.</summary>
sealed record StoredMember(ulong Role, uint Number, long JoinedAt);
