namespace Veyra.Server.World;

/// <summary>Holds when the time is over. The clock stops while all players are offline.</summary>
sealed class Countdown(MissionRun run, long milliseconds) : Goal
{
    readonly double start = run.Time;

    internal override bool Holds => Left == 0;

    internal override long? Left => Math.Max(0, milliseconds - (long)((run.Time - start) * 1000));
}
