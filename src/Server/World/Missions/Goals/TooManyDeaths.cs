namespace Veyra.Server.World;

/// They have died more often than they may.
sealed class TooManyDeaths(MissionRun run, int most) : Goal
{
    internal override bool Holds => run.Deaths > most;

    internal override int Count => run.Deaths;
}
