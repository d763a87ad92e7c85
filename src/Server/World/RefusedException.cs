namespace Veyra.Server.World;

/// Ends a request with an error for the player. The connection stays.
sealed class RefusedException(string why) : Exception(why);
