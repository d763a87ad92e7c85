namespace Veyra.Server.World;

/// <summary>A mission that was begun, the stage that was reached, and when, in Unix seconds.</summary>
sealed record OpenMission(int Mission, int Stage, long Since);
