namespace Veyra.Server.World;

/// <summary>An opened and empty crate. ClosesAt is the Unix time in milliseconds at which it is full again.</summary>
sealed record OpenedThing(Vector3 Place, long ClosesAt);
