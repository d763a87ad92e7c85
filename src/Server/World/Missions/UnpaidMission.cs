namespace Veyra.Server.World;

/// <summary>A mission that was won by somebody who wasn't there any more, and what it has earned him. Money is in hundredths.</summary>
sealed record UnpaidMission(int Mission, int Money, int Experience);
