namespace Veyra.Server.World;

/// <summary>A mission that was begun, the stage that was reached, and the Unix time in seconds at which the stage was stored.</summary>
sealed record OpenMission(int Mission, int Stage, long Since);
