namespace Veyra.Server.World;

/// <summary>The reward for a mission that was won while the player was offline. Money is in hundredths of a yuan.</summary>
sealed record UnpaidMission(int Mission, int Money, int Experience);
