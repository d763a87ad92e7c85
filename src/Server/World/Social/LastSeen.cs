namespace Veyra.Server.World;

/// <summary>Time at which an account was last in the game, as Unix time in seconds.</summary>
sealed record LastSeen(long At);
