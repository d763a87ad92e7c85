namespace Veyra.Server.World;

/// <summary>Something that stands there open and empty. It closes at a time of the calendar, in milliseconds.</summary>
sealed record OpenedThing(Vector3 Place, long ClosesAt);
