namespace Veyra.Server.World;

/// <summary>Somebody in a team. The number gives him his colour; he joined at a Unix time in seconds.</summary>
sealed record StoredMember(ulong Role, uint Number, long JoinedAt);
