namespace Veyra.Server.World;

/// <summary>
/// The stored wanted level and passive mode of a role. <c>PauseEndsAt</c> is the Unix time in seconds from which the role may enter passive
/// mode again. <c>IsPeaceful</c> tells whether the player has turned off fights in the settings, <c>IsArrested</c> whether the police has
/// caught the player, but not yet taken to the station.
/// </summary>
sealed record PoliceRecord(uint Stars, bool IsPassive, ulong PauseEndsAt, bool IsPeaceful = false, bool IsArrested = false);
