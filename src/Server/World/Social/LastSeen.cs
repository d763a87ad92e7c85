namespace Veyra.Server.World;

/// <summary>When an account has left the game, in Unix seconds.</summary>
sealed record LastSeen(long At);
