namespace Veyra.Server.World;

/// <summary>Holds when the players have died more often than allowed.</summary>
sealed class TooManyDeaths(MissionRun run, int most) : Goal
{
    internal override bool Holds => run.Deaths > most;

    internal override int Count => run.Deaths;
}
