namespace Veyra.Server.World;

/// <summary>A mission that was begun, the stage that was reached, and the time of that in Unix seconds.</summary>
sealed record OpenMission(int Mission, int Stage, long Since);
