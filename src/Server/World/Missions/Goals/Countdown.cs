namespace Veyra.Server.World;

/// The time is over. It stands still while everybody is away.
sealed class Countdown(MissionRun run, long milliseconds) : Goal
{
    readonly double start = run.Time;

    internal override bool Holds => Left == 0;

    internal override long? Left => Math.Max(0, milliseconds - (long)((run.Time - start) * 1000));
}
